/** The first candidate that is a text with visible characters. */
export function pickFirstNonEmptyString(...candidates: unknown[]): string | undefined {
  for (const candidate of candidates) {
    const text = typeof candidate === 'string' ? candidate.trim() : '';
    if (text) return text;
  }
  return undefined;
}

type Data = Readonly<Record<string, unknown>>;

const toId = (value: unknown): string => {
  if (typeof value === 'string') return value;
  return typeof value === 'number' && value !== 0 ? String(value) : '';
};

const pickId = (data: Data, ...keys: string[]): string | undefined =>
  keys.map((key) => toId(data[key])).find((id) => id !== '');

export interface MessageNavigationParams {
  mailboxId: string;
  emailId: string;
  thread?: string;
  /** The account that has received the message. */
  userId?: string;
}

/** The message of a notification, or null if it is about something else. */
export function getMessageNavigationParams(data: Data | null | undefined): MessageNavigationParams | null {
  if (!data) return null;
  const mailboxId = pickId(data, 'mailbox', 'mailboxId');
  const emailId = pickId(data, 'id', 'emailId', 'messageId');
  if (!mailboxId || !emailId) return null;
  const thread = pickId(data, 'thread', 'threadId');
  const userId = pickId(data, 'userId');
  return { mailboxId, emailId, ...(thread && { thread }), ...(userId && { userId }) };
}
