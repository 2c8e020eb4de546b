/*
 * Connects the push service to the running application with two hooks. `usePush` shows arriving
 * messages and reacts to presses, while `useDeviceRegistration` keeps the service informed about
 * this device. Each subscribes in an effect and gathers the functions that undo it, so unmounting
 * ends all of it.
 */
import { useEffect, useState } from 'react';
import { useStore } from 'react-redux';
import { onAccountDeparture } from '@/accounts/accountDeparture';
import { onAppStateChange } from '@/platform/appState';
import { deviceClock } from '@/platform/clock';
import { isPushAvailable, onNotificationPress, onPushMessage, onPushToken } from '@/platform/notifications';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { showCopyToast } from '@/ui/toasts';
import { createDeviceRegistration } from './deviceRegistration';
import {
  clearDisplayedNotifications,
  displayRemoteNotification,
  ensureNotificationChannels,
  handleCopyOtpAction,
} from './displayPush';
import { COPY_OTP_ACTION_ID } from './notificationContent';
import { handleNotificationOpen } from './openNotification';

/** Messages and presses on them, as long as the application runs. */
export function usePush(): void {
  const store = useStore<StoreState>();
  useEffect(() => {
    // A failure here is only logged, because showing a message asks for the channels again.
    if (!isPushAvailable()) console.info('[Push] This build has no push service: no messages will arrive');
    else ensureNotificationChannels().catch((error) => console.warn('[Push] No channels yet:', error));

    const endings = [
      onPushMessage((message) => {
        displayRemoteNotification(message).catch((error) =>
          console.warn('[Push] Failed to display foreground notification', error),
        );
      }),
      onNotificationPress(async (press) => {
        // No action id means that the notification itself was pressed, not its button.
        if (press.actionId === undefined) return handleNotificationOpen(store, press.data);
        const isCopied = press.actionId === COPY_OTP_ACTION_ID && (await handleCopyOtpAction(press));
        // Stays silent if there was no code or the clipboard refused it.
        if (isCopied) showCopyToast('Code copied');
      }),
      onAccountDeparture(() => void clearDisplayedNotifications()),
    ];
    return () => {
      for (const end of endings) end();
    };
  }, [store]);
}

/** Keeps the registration of this device right for every account on it. Gives the way to say that something changed. */
export function useDeviceRegistration(): () => void {
  const store = useStore<StoreState>();
  // Created once and kept across renders. A new one each time would lose the queue of calls and
  // the pending retry.
  const [registration] = useState(() => createDeviceRegistration(store, deviceClock));
  // The token stands in for the account id while that is null or undefined, so such a session is
  // registered, too.
  const session = useAppSelector(({ user }) => user.activeUserId ?? user.token);
  // A joined string such as "a,b" compares by value. A fresh array would count as a change after
  // each update of the store.
  const accounts = useAppSelector(({ user }) => user.accounts.map(({ userId }) => userId).join());
  // biome-ignore lint/correctness/useExhaustiveDependencies: another account, or another set of them, is what changed
  useEffect(() => {
    // Runs at the first mount as well, which covers changes made while the application was closed.
    if (session) void registration.synchronize();
  }, [registration, session, accounts]);
  useEffect(() => {
    // `stop` joins the list so that a retry due in five minutes doesn't outlive the component.
    const endings = [
      onAppStateChange((state) => state === 'active' && void registration.synchronize({ isReturn: true })),
      onPushToken((token) => void registration.synchronize({ token })),
      registration.stop,
    ];
    return () => {
      for (const end of endings) end();
    };
  }, [registration]);
  // Passes no occasion, so accounts that failed earlier are tried again, which a mere return to
  // the application doesn't do.
  return () => void registration.synchronize();
}
