/*
 * Ties the app lock to the life of the component that calls the hook: watching for absence goes on
 * as long as it is mounted, and hiding in the recent applications follows whether a PIN is set.
 */
import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { hideInRecentApplications } from '@/platform/recentApplications';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { lockAfterAbsence } from './absence';
import { securitySelectors } from './securitySelectors';

/** Used once, by the root of the application. */
export function useAppLock(): void {
  const store = useStore<StoreState>();
  const isPinSet = useAppSelector(securitySelectors.isPinSet);
  useEffect(() => lockAfterAbsence(store), [store]);
  useEffect(() => (isPinSet ? hideInRecentApplications() : undefined), [isPinSet]);
}
