import { handlePushInBackground } from '@/platform/notifications';
import { displayRemoteNotification, handleCopyOtpAction } from './displayPush';
import { COPY_OTP_ACTION_ID } from './notificationContent';

const report = (error: unknown) => console.warn('[Push] Nothing was shown in the background:', error);

/** Called while the application loads: a message may start it without any screen. */
export function handleBackgroundPush(): void {
  handlePushInBackground({
    onMessage: (message) => void displayRemoteNotification(message).catch(report),
    onPress: (press) => {
      if (press.actionId === COPY_OTP_ACTION_ID) handleCopyOtpAction(press).catch(report);
    },
  });
}
