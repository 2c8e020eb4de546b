/*
 * Turns signed differences into actions on a folder's unread counter, and tallies messages by
 * folder.
 */
import type { StoreAccess } from '@/store/state';
import { mailboxActions } from '../folders/mailboxSlice';
import type { KnownMessage } from './types';

/** Changes a folder's unread counter. */
export function addUnseen({ dispatch }: StoreAccess, mailboxId: string, count: number): void {
  if (count > 0) dispatch(mailboxActions.incrementUnseenCount({ mailboxId, count }));
  // The sign is in the choice of action, so -3 is sent as a decrement of 3. Zero passes both
  // checks and dispatches nothing.
  if (count < 0) dispatch(mailboxActions.decrementUnseenCount({ mailboxId, count: -count }));
}

/** How many of the messages lie in each folder. */
export function countByFolder(messages: readonly Pick<KnownMessage, 'mailbox'>[]): Map<string, number> {
  const counts = new Map<string, number>();
  for (const { mailbox } of messages) counts.set(mailbox, (counts.get(mailbox) ?? 0) + 1);
  return counts;
}
