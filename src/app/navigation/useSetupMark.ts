import { useCallback } from 'react';
import { useStore } from 'react-redux';
import { securityActions } from '@/auth/lock/securitySlice';
import { navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import type { StoreState } from '@/store/state';
import { getOpenScreens } from './busyScreens';

const setupRoutes = new Set<string>([Paths.CreatePin, Paths.BiometrySetup]);

/** Somebody is choosing a PIN, or whether a finger opens the application too; in front, or below a tapped letter. */
export const isLockSetupOpen = (): boolean =>
  navigationRef.isReady() && getOpenScreens().some(({ name }) => setupRoutes.has(name));

/**
 * While the app lock is being set up it never engages. Returns what brings that mark in step with the screen in front: a
 * tapped notification may have opened a letter over the set-up, and a letter has to lock.
 */
export function useSetupMark(): () => void {
  const store = useStore<StoreState>();
  return useCallback(() => {
    const isInFront = setupRoutes.has(navigationRef.getCurrentRoute()?.name ?? '');
    if (store.getState().security.isInSetupProcess === isInFront) return;
    store.dispatch(securityActions.setInSetupProcess(isInFront));
  }, [store]);
}
