import { useCallback } from 'react';
import { useStore } from 'react-redux';
import { securityActions } from '@/auth/lock/securitySlice';
import { navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import type { StoreState } from '@/store/state';
import { getOpenScreens } from './busyScreens';

const setupRoutes = new Set<string>([Paths.CreatePin, Paths.BiometrySetup]);

/** Whether the user is setting up the lock, by PIN or fingerprint, also below a message opened meanwhile. */
export const isLockSetupOpen = (): boolean =>
  navigationRef.isReady() && getOpenScreens().some(({ name }) => setupRoutes.has(name));

/**
 * The application doesn't lock while the user sets up the lock. The returned function updates that state for the screen
 * in front: a notification may have opened a message above the set-up, and then the application must lock.
 */
export function useLockSetupMark(): () => void {
  const store = useStore<StoreState>();
  return useCallback(() => {
    const isInFront = setupRoutes.has(navigationRef.getCurrentRoute()?.name ?? '');
    if (store.getState().security.isInSetupProcess === isInFront) return;
    store.dispatch(securityActions.setInSetupProcess(isInFront));
  }, [store]);
}
