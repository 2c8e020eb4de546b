/*
 * Sends a press on the notification itself to its message, and a press on the copy button to the
 * clipboard, for as long as the component is mounted.
 */
import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { onNotificationPress } from '@/platform/notifications';
import type { StoreState } from '@/store/state';
import { showCopyToast } from '@/ui/toasts';
import { handleCopyOtpAction } from './displayPush';
import { COPY_OTP_ACTION_ID } from './notificationContent';
import { handleNotificationOpen } from './openNotification';

/** Handles taps on notifications and their buttons while the application runs. */
export function usePushNotificationNavigation(): void {
  const store = useStore<StoreState>();
  useEffect(
    () =>
      onNotificationPress(async (press) => {
        if (press.actionId === undefined) return handleNotificationOpen(store, press.data);
        // The comparison comes first, so any other button copies nothing and shows no toast.
        const isCopied = press.actionId === COPY_OTP_ACTION_ID && (await handleCopyOtpAction(press));
        if (isCopied) showCopyToast('Code copied');
      }),
    [store],
  );
}
