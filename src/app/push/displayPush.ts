import { writeClipboard } from '@/platform/clipboard';
import {
  createNotificationChannel,
  type NotificationPress,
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
export function ensureNotificationChannels(): Promise<void> {
  channels ??= (async () => {
    for (const channel of CHANNELS) await createNotificationChannel(channel);
  })().catch((error) => {
    channels = undefined;
    throw error;
  });
  return channels;
}

export async function displayRemoteNotification(message: PushMessage): Promise<void> {
  await ensureNotificationChannels();
  await showNotification(describeNotification(message));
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
export async function clearDisplayedNotifications(): Promise<void> {
  try {
    await removeAllNotifications();
  } catch (error) {
    console.warn('[Push] Old notifications stay on the phone:', error);
  }
}
