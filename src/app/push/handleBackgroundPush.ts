import { handlePushInBackground } from '@/platform/notifications';
import { displayRemoteNotification, handleCopyOtpAction } from './displayPush';
import { COPY_OTP_ACTION_ID } from './notificationContent';

/** Must be called while the modules load: a push message may start the application without any screen. */
export function handleBackgroundPush(): void {
  handlePushInBackground({
    onMessage: (message) =>
      displayRemoteNotification(message).catch((error) => {
        console.warn('[Push] No notification was shown in the background:', error);
        return undefined;
      }),
    onPress: async (press) => {
      if (press.actionId !== COPY_OTP_ACTION_ID) return;
      await handleCopyOtpAction(press).catch((error) =>
        console.warn('[Push] The code could not be copied:', error),
      );
    },
  });
}
