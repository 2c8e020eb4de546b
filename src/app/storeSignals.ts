import { setupListeners } from '@reduxjs/toolkit/query';
import { getAppState, onAppStateChange } from '@/platform/appState';
import { onConnectivityChange } from '@/platform/connectivity';
import type { AppDispatch } from '@/store/state';

/** Queries that asked for it are sent again when the application or the network comes back. */
export function connectStoreSignals(dispatch: AppDispatch): void {
  setupListeners(dispatch, (_, { onFocus, onFocusLost, onOnline, onOffline }) => {
    let isActive = getAppState() === 'active';
    const stopFocus = onAppStateChange((state) => {
      const isActiveNow = state === 'active';
      if (isActiveNow === isActive) return;
      isActive = isActiveNow;
      dispatch(isActive ? onFocus() : onFocusLost());
    });
    const stopConnectivity = onConnectivityChange((isOnline) => {
      dispatch(isOnline ? onOnline() : onOffline());
    });
    return () => {
      stopFocus();
      stopConnectivity();
    };
  });
}
