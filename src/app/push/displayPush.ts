import { onAccountDeparture } from '@/accounts/accountDeparture';
import { findAccount } from '@/accounts/accountList';
import { readStoredAccounts } from '@/accounts/registry';
import { writeClipboard } from '@/platform/clipboard';
import {
  createNotificationChannel,
  isPushAvailable,
  type NotificationPress,
  onPushMessage,
  type PushMessage,
  removeAllNotifications,
  removeNotification,
  showNotification,
} from '@/platform/notifications';
import { DEFAULT_CHANNEL_ID, describeNotification, EMAIL_CHANNEL_ID } from './notificationContent';

const CHANNELS = [
  {
    id: DEFAULT_CHANNEL_ID,
    name: 'Default Channel',
    description: 'A default channel for notifications',
  },
  { id: EMAIL_CHANNEL_ID, name: 'Email Notifications', description: 'Channel for email notifications' },
];

let channels: Promise<void> | undefined;

/** Creates the channels once. After a failure the next notification tries again. */
function ensureNotificationChannels(): Promise<void> {
  channels ??= (async () => {
    for (const channel of CHANNELS) await createNotificationChannel(channel);
  })().catch((error) => {
    channels = undefined;
    throw error;
  });
  return channels;
}

/**
 * Whether the message is for an account that is no longer on this phone. The service sends such messages until it has
 * processed the logout.
 */
function isForStranger({ data }: PushMessage): boolean {
  const userId = data?.userId;
  if (typeof userId !== 'string' || userId === '') return false;
  const accounts = readStoredAccounts();
  return !findAccount(accounts, userId) && !findAccount(accounts, null);
}

/** Resolves to the id of the notification, or undefined if none was shown. */
export async function displayRemoteNotification(message: PushMessage): Promise<string | undefined> {
  if (isForStranger(message)) return undefined;
  await ensureNotificationChannels();
  const notification = describeNotification(message);
  await showNotification(notification);
  return notification.id;
}

/** Returns false if there is no code to copy. */
export async function handleCopyOtpAction({ notificationId, data }: NotificationPress): Promise<boolean> {
  const { otpCode } = data;
  if (typeof otpCode !== 'string' || otpCode === '') return false;
  if (!(await writeClipboard(otpCode))) return false;
  if (notificationId) await removeNotification(notificationId);
  return true;
}

/** Removes all notifications when an account is removed, because they may show its mail. */
async function clearDisplayedNotifications(): Promise<void> {
  try {
    await removeAllNotifications();
  } catch (error) {
    console.warn('[Push] Old notifications could not be removed:', error);
  }
}

/** Shows notifications that arrive while the application is on screen. The returned function stops that. */
export function setupNotificationListeners(): () => void {
  if (!isPushAvailable()) console.info('[Push] This build has no push service: no notifications will arrive');
  else
    ensureNotificationChannels().catch((error) =>
      console.warn('[Push] The notification channels could not be created:', error),
    );

  const endings = [
    onPushMessage((message) => {
      displayRemoteNotification(message).catch((error) =>
        console.warn('[Push] Failed to display foreground notification', error),
      );
    }),
    onAccountDeparture(() => void clearDisplayedNotifications()),
  ];
  return () => {
    for (const end of endings) end();
  };
}
