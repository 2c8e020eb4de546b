import type { FullMessage } from '@/mail/records';

/**
 * They have whatever follows shown from its end: a file "fdp.exe" as "exe.pdf", and the address behind a sender's name as
 * another one. Nobody who writes from right to left needs them: the letters themselves say so.
 */
const DIRECTION_ORDERS = /[\u202a-\u202e\u2066-\u2069]/g;

/** Takes them out of the names and lines by which a message is known, not out of its text. */
export function keepTextDirection<Message extends Partial<FullMessage>>(message: Message): Message {
  const { subject, intro, from, to, cc, bcc, replyTo, attachments } = message;
  const named = JSON.stringify({ subject, intro, from, to, cc, bcc, replyTo, attachments });
  if (named.search(DIRECTION_ORDERS) === -1) return message;
  return { ...message, ...JSON.parse(named.replace(DIRECTION_ORDERS, '')) };
}
