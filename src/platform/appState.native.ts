import { AppState as Device } from 'react-native';
import type { AppState } from './appState';

/** The device says "unknown" before its first report. A process without a screen is in the background. */
const toAppState = (state: string | null): AppState =>
  state === 'active' || state === 'inactive' ? state : 'background';

export const getAppState = (): AppState => toAppState(Device.currentState);

export function onAppStateChange(listener: (state: AppState) => void): () => void {
  const subscription = Device.addEventListener('change', (state) => listener(toAppState(state)));
  return () => subscription.remove();
}
