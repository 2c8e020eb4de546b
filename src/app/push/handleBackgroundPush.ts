import { handlePushInBackground } from '@/platform/notifications';
import { displayRemoteNotification, handleCopyOtpAction } from './displayPush';
import { COPY_OTP_ACTION_ID } from './notificationContent';

/** Called while the application loads: a message may start it without any screen. */
export function handleBackgroundPush(): void {
  handlePushInBackground({
    onMessage: (message) =>
      displayRemoteNotification(message).catch((error) => {
        console.warn('[Push] Nothing was shown in the background:', error);
        return undefined;
      }),
    onPress: async (press) => {
      if (press.actionId !== COPY_OTP_ACTION_ID) return;
      await handleCopyOtpAction(press).catch((error) => console.warn('[Push] No code was copied:', error));
    },
  });
}
