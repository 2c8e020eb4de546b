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

/** Once for the process; what failed is tried again with the next message. */
function ensureNotificationChannels(): Promise<void> {
  channels ??= (async () => {
    for (const channel of CHANNELS) await createNotificationChannel(channel);
  })().catch((error) => {
    channels = undefined;
    throw error;
  });
  return channels;
}

/** The service goes on sending until it has heard that the account has left this phone. */
function isForStranger({ data }: PushMessage): boolean {
  const userId = data?.userId;
  if (typeof userId !== 'string' || userId === '') return false;
  const accounts = readStoredAccounts();
  return !findAccount(accounts, userId) && !findAccount(accounts, null);
}

/** Resolves to the id of what was shown, if anything was. */
export async function displayRemoteNotification(message: PushMessage): Promise<string | undefined> {
  if (isForStranger(message)) return undefined;
  await ensureNotificationChannels();
  const notification = describeNotification(message);
  await showNotification(notification);
  return notification.id;
}

/** True when there was a code to copy. */
export async function handleCopyOtpAction({ notificationId, data }: NotificationPress): Promise<boolean> {
  const { otpCode } = data;
  if (typeof otpCode !== 'string' || otpCode === '') return false;
  await writeClipboard(otpCode);
  if (notificationId) await removeNotification(notificationId);
  return true;
}

/** Whoever leaves takes the notices of their mail along. */
async function clearDisplayedNotifications(): Promise<void> {
  try {
    await removeAllNotifications();
  } catch (error) {
    console.warn('[Push] Old notifications stay on the phone:', error);
  }
}

/** Shows what arrives while the application is on screen. Returns the end of it. */
export function setupNotificationListeners(): () => void {
  if (!isPushAvailable()) console.info('[Push] This build has no push service: no messages will arrive');
  else ensureNotificationChannels().catch((error) => console.warn('[Push] No channels yet:', error));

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
