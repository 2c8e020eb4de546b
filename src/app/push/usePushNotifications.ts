/*
 * Ties the device registration to React: it synchronizes when the session or the set of accounts
 * changes, when the application becomes active and when a new token arrives. All these calls go to
 * one registration object, which queues them and leaves out what has been told.
 */
import { useEffect, useState } from 'react';
import { useStore } from 'react-redux';
import { onAppStateChange } from '@/platform/appState';
import { retryClock } from '@/platform/clock';
import { onPushToken } from '@/platform/notifications';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { createDeviceRegistration } from './deviceRegistration';

/**
 * Keeps this device registered for all its accounts. Call `registerDevice` after a change, such as a new permission.
 */
export function usePushNotifications(): { registerDevice: () => void } {
  const store = useStore<StoreState>();
  // The initializer runs only once, so the queue and the pending retry survive renders.
  const [registration] = useState(() => createDeviceRegistration(store, retryClock));
  const session = useAppSelector(({ user }) => user.activeUserId ?? user.token);
  // Joined to a string so that the effect below reruns only for different ids or a different
  // order.
  const accounts = useAppSelector(({ user }) => user.accounts.map(({ userId }) => userId).join());
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again when the accounts change
  useEffect(() => {
    if (session) void registration.synchronize();
  }, [registration, session, accounts]);
  useEffect(() => {
    // Unmounting ends both subscriptions and cancels a scheduled retry.
    const endings = [
      onAppStateChange((state) => state === 'active' && void registration.synchronize({ isReturn: true })),
      onPushToken((token) => void registration.synchronize({ token })),
      registration.stop,
    ];
    return () => {
      for (const end of endings) end();
    };
  }, [registration]);
  return { registerDevice: () => void registration.synchronize() };
}
