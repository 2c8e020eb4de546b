import type { AppState } from '@/platform/appState';
import { createSignal } from '@/platform/signal';

const state = createSignal<AppState>('active');

/**
 * Lets a test in plain Node leave the application and come back. Add this line to the test file:
 * `vi.mock('@/platform/appState', () => import('@/testing/appState'))`.
 */
export const setAppState = state.set;

export const getAppState = state.get;
export const onAppStateChange = state.listen;
