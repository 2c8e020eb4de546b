import type { MailboxPosition } from '@/accounts/types';
import type { MailboxRecord } from './types';

export function buildMailboxPositions(mailboxes: readonly Pick<MailboxRecord, 'id'>[]): MailboxPosition[] {
  return mailboxes.map(({ id }, index) => ({ id, index }));
}

/**
 * Puts the folders into the user's order. Folders that the order doesn't know yet stay where the service lists them.
 */
export function applyMailboxPositions<T extends Pick<MailboxRecord, 'id'>>(
  mailboxes: T[],
  positions: readonly MailboxPosition[] | null | undefined,
): T[] {
  if (!positions?.length || mailboxes.length <= 1) return mailboxes;

  const unplaced = new Map(mailboxes.map((mailbox) => [mailbox.id, mailbox]));
  const ordered: T[] = [];
  for (const { id } of [...positions].sort((a, b) => a.index - b.index)) {
    const mailbox = unplaced.get(id);
    if (mailbox && unplaced.delete(id)) ordered.push(mailbox);
  }
  if (ordered.length === 0) return mailboxes;

  // Compared by record: a list can name one id twice.
  const traded = new Set(ordered);
  let next = 0;
  return mailboxes.map((mailbox) => (traded.has(mailbox) ? (ordered[next++] ?? mailbox) : mailbox));
}
