import type { FullMessage } from '@/mail/records';

/**
 * Invisible characters that change the direction of the text after them. With them a file "fdp.exe" shows as "exe.pdf",
 * and a sender's address as another one. Languages that are written from right to left don't need them, because their
 * characters have that direction.
 */
const DIRECTION_ORDERS = /[\u202a-\u202e\u2066-\u2069]/g;

/** Removes these characters from names, addresses and subject, but not from the text. */
export function keepTextDirection<Message extends Partial<FullMessage>>(message: Message): Message {
  const { subject, intro, from, to, cc, bcc, replyTo, attachments } = message;
  const named = JSON.stringify({ subject, intro, from, to, cc, bcc, replyTo, attachments });
  if (named.search(DIRECTION_ORDERS) === -1) return message;
  return { ...message, ...JSON.parse(named.replace(DIRECTION_ORDERS, '')) };
}
