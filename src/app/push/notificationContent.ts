/*
 * Turns a push message into the notification that the phone shows. `describeNotification` picks
 * title and body, looks for a verification code in them if the message counts as mail, and derives
 * an id. Nothing is shown here: the result goes to the platform, and its `data` comes back when
 * the user presses the notification.
 */
import type { PushMessage, ShownNotification } from '@/platform/notifications';
import { detectOtp } from '@/smartcards/codes/detectOtp';
import { pickFirstNonEmptyString } from './pushData';

/**
 * A notification's `channelId` must name a channel that `displayPush.ts` has created, so both take
 * these constants.
 */
export const DEFAULT_CHANNEL_ID = 'default-channel-id';
export const EMAIL_CHANNEL_ID = 'email-channel-id';
export const COPY_OTP_ACTION_ID = 'copy-otp';

export function resolvePushNotificationTitle(
  { data = {}, notification }: PushMessage,
  fallback: string,
): string {
  const { sender, senderName, fromName, from } = data;
  // Blank texts are skipped and the result is trimmed: a sender of " " with the senderName "Dana
  // Fox" gives "Dana Fox".
  return pickFirstNonEmptyString(sender, senderName, fromName, from, notification?.title) ?? fallback;
}

export function resolvePushNotificationBody(
  { data = {}, notification }: PushMessage,
  fallback: string,
): string {
  return pickFirstNonEmptyString(data.body, data.message, notification?.body) ?? fallback;
}

/** The first candidate that is neither undefined nor null. An empty one counts: it says that the message has no id. */
const pickPresent = (...candidates: unknown[]) =>
  candidates.find((candidate) => candidate !== undefined && candidate !== null);

function getNotificationId({ messageId, data = {} }: PushMessage, kind: string): string | undefined {
  const id = pickPresent(data.id, data.emailId, data.messageId);
  // An id that is empty or not a string falls back to that of the push message; if this is empty
  // as well, the result is undefined.
  if (typeof id !== 'string' || id === '') return messageId || undefined;
  const folder = pickPresent(data.mailbox, data.mailboxId);
  // Type "email", mailbox "12" and id "345" give "email:12:345". The same message yields the same
  // id each time.
  return [kind, typeof folder === 'string' ? folder : 'nomailbox', id].join(':');
}

/** The notification for a push message. It has a button to copy a verification code found in the mail. */
export function describeNotification(message: PushMessage): ShownNotification {
  const { data = {} } = message;
  const kind = typeof data.type === 'string' ? data.type : 'push';
  const title = resolvePushNotificationTitle(message, 'New Notification');
  const body = resolvePushNotificationBody(message, 'You have a new message');
  // A message without any `type` counts as mail, though it goes to the default channel. One whose
  // `type` is present but not a string does not.
  const isMail = kind === 'email' || !('type' in data);
  const subject = typeof data.subject === 'string' ? data.subject : '';
  const code = isMail ? detectOtp({ subject, text: `${title}\n${body}` })?.code : undefined;
  // The code is stored in `data` as well as in the button's title, because `handleCopyOtpAction`
  // reads `otpCode` from there. Without a code, spreading undefined adds no action.
  return {
    id: getNotificationId(message, kind),
    title,
    body,
    channelId: kind === 'email' ? EMAIL_CHANNEL_ID : DEFAULT_CHANNEL_ID,
    data: code ? { ...data, otpCode: code } : data,
    ...(code && { action: { id: COPY_OTP_ACTION_ID, title: `Copy code ${code}` } }),
  };
}
