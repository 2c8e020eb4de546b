import type { MessageRow } from '@/mail/records';
import { createSignal } from '@/platform/signal';

const rows = createSignal<readonly MessageRow[]>([]);

/** Closed letters that the service doesn't have yet, as rows of Drafts, the newest first. */
export const unstoredDrafts = { get: rows.get, listen: rows.listen };

/** Returns the end of it. */
export function showUnstoredDraft(row: MessageRow): () => void {
  rows.set([row, ...rows.get()]);
  return () => rows.set(rows.get().filter((shown) => shown !== row));
}

let lastId = 0;

/** For a letter that has no draft at the service; no message there has such an id. */
export const createUnstoredId = (): number => {
  lastId -= 1;
  return lastId;
};

/** The folder's messages with what only this device has of them in front. */
export function withUnstoredDrafts(
  messages: readonly MessageRow[] | undefined,
  unstored: readonly MessageRow[],
  mailboxId: string | undefined,
): readonly MessageRow[] | undefined {
  const own = unstored.filter(({ mailbox }) => mailbox === mailboxId);
  if (own.length === 0) return messages;
  const others = (messages ?? []).filter(({ id }) => !own.some((row) => row.id === id));
  return [...own, ...others];
}
