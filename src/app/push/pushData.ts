/** The first text among the candidates that says something. */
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
  /** The account that the message was sent to. */
  userId?: string;
}

/** Which message a notification is about; null for one that is about none. */
export function getMessageNavigationParams(data: Data | null | undefined): MessageNavigationParams | null {
  if (!data) return null;
  const mailboxId = pickId(data, 'mailbox', 'mailboxId');
  const emailId = pickId(data, 'id', 'emailId', 'messageId');
  if (!mailboxId || !emailId) return null;
  const thread = pickId(data, 'thread', 'threadId');
  const userId = pickId(data, 'userId');
  return { mailboxId, emailId, ...(thread && { thread }), ...(userId && { userId }) };
}
