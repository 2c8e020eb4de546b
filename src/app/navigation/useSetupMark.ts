import { useCallback } from 'react';
import { useStore } from 'react-redux';
import { securityActions } from '@/auth/lock/securitySlice';
import { navigationRef } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import type { StoreState } from '@/store/state';

const setupRoutes = new Set<string>([Paths.CreatePin, Paths.BiometrySetup]);

/**
 * While the app lock is being set up it never engages. The mark must go with the set-up screens, by
 * whatever road they leave the stack, or the application would never lock again in this process.
 */
export function useSetupMark(): () => void {
  const store = useStore<StoreState>();
  return useCallback(() => {
    if (!store.getState().security.isInSetupProcess) return;
    const routes = navigationRef.getRootState()?.routes ?? [];
    if (routes.some((route) => setupRoutes.has(route.name))) return;
    store.dispatch(securityActions.setInSetupProcess(false));
  }, [store]);
}
