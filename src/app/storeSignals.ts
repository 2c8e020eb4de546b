/*
 * Passes the platform's foreground and network events to the listeners of RTK Query. The returned
 * function ends all three subscriptions together.
 */
import { setupListeners } from '@reduxjs/toolkit/query';
import { getAppState, onAppStateChange } from '@/platform/appState';
import { onConnectivityChange } from '@/platform/connectivity';
import { onNetworkReturn } from '@/platform/inUse';
import type { AppDispatch } from '@/store/state';

/**
 * Repeats queries when the application returns to the foreground or the network returns, if they have asked for that.
 */
export function connectStoreSignals(dispatch: AppDispatch): void {
  setupListeners(dispatch, (_, { onFocus, onFocusLost, onOnline, onOffline }) => {
    let isActive = getAppState() === 'active';
    const stopFocus = onAppStateChange((state) => {
      const isActiveNow = state === 'active';
      // Only a change between active and not active counts. Going from 'inactive' to 'background'
      // dispatches nothing, because both are not active.
      if (isActiveNow === isActive) return;
      isActive = isActiveNow;
      dispatch(isActive ? onFocus() : onFocusLost());
    });
    // This subscription reports only the loss of the network. The return comes from
    // onNetworkReturn, so onOnline has a single source.
    const stopConnectivity = onConnectivityChange((isOnline) => !isOnline && dispatch(onOffline()));
    const stopReturn = onNetworkReturn(() => dispatch(onOnline()));
    return () => {
      stopFocus();
      stopConnectivity();
      stopReturn();
    };
  });
}
