import type { AccountGuard } from '@/accounts/accountGuard';
import type { ApiError } from '@/api/types';
import { getCachedLists } from '@/mail/lists/cachedMail';
import { messageApi } from '@/mail/lists/messageApi';
import type { MessageRow } from '@/mail/records';
import type { StoreAccess } from '@/store/state';
import { createPendingChange, hasGone } from './pendingChange';
import { replaceInLists, takeMessages } from './places';
import type { KnownMessage, MessageName, PendingChange } from './types';

/** One request, and the messages that return to the list when the service refuses it. */
interface Deletion {
  messages: readonly KnownMessage[];
  run: (account: AccountGuard) => Promise<boolean>;
}

/** The service answers 404 for a message that another device has deleted. */
const isDone = (error: unknown) => error === undefined || (error as ApiError).status === 404;

async function deleteMessage(
  store: StoreAccess,
  account: AccountGuard,
  message: MessageName,
): Promise<boolean> {
  const { mailbox, id } = message;
  const request = messageApi.endpoints.deleteMessage.initiate({ mailbox, message: id }, { track: false });
  const { error } = await store.dispatch(request);
  return isDone(error) || hasGone(store, account, message, error);
}

const runDeletions = (store: StoreAccess, deletions: readonly Deletion[]): PendingChange =>
  createPendingChange(
    store,
    deletions.flatMap(({ messages }) => messages),
    {
      show: (messages) => takeMessages(store, messages),
      send: async (account) => {
        const outcomes = deletions.map(async ({ messages, run }) => ((await run(account)) ? [] : messages));
        return { refused: (await Promise.all(outcomes)).flat() };
      },
    },
  );

/** A row of Drafts stands for every draft of its thread. */
export const discardDrafts = (store: StoreAccess, rows: readonly KnownMessage[]): PendingChange =>
  runDeletions(
    store,
    rows.map((row) => ({
      messages: [row],
      run: async (account) => {
        const { mailbox, draftIds } = row;
        const drafts = draftIds?.length ? draftIds : [row.id];
        // Rows of letters that only this device has are left out. They have negative ids.
        const stored = drafts.filter((id) => id > 0);
        const deletions = stored.map((id) => deleteMessage(store, account, { mailbox, id }));
        return (await Promise.all(deletions)).every(Boolean);
      },
    })),
  );

/** A row that stands for a thread takes all of the thread's messages in its folder along, unless it goes alone. */
export function deleteForever(
  store: StoreAccess,
  messages: readonly KnownMessage[],
  isAlone: boolean,
): PendingChange {
  const isThread = ({ thread, threadSize = 1 }: KnownMessage) =>
    !isAlone && Boolean(thread) && threadSize > 1;
  const deletions: Deletion[] = messages
    .filter((message) => !isThread(message))
    .map((message) => ({ messages: [message], run: (account) => deleteMessage(store, account, message) }));

  const rows = messages.filter(isThread);
  for (const mailbox of new Set(rows.map((row) => row.mailbox))) {
    const inFolder = rows.filter((row) => row.mailbox === mailbox);
    const threads = [...new Set(inFolder.map(({ thread }) => thread!))];
    deletions.push({
      messages: inFolder,
      run: async (account) => {
        const request = messageApi.endpoints.deleteThreads.initiate({ mailbox, threads }, { track: false });
        const { error } = await store.dispatch(request);
        return isDone(error) || hasGone(store, account, inFolder[0]!, error);
      },
    });
  }
  return runDeletions(store, deletions);
}

/** A row of Drafts can stand for several drafts. It stays while one of them is left. */
export function forgetDrafts(store: StoreAccess, mailbox: string, draftIds: readonly number[]): void {
  const isGone = (id: number) => draftIds.includes(id);
  const remaining = ({ id, draftIds: own }: MessageRow) => (own ?? [id]).filter((draft) => !isGone(draft));
  const isDraft = (row: MessageRow) => row.mailbox === mailbox;
  const rows = getCachedLists(store.getState(), mailbox).flatMap(({ data }) => data.results);
  const shown = store.getState().message.data.results.filter(isDraft);
  takeMessages(
    store,
    [...rows, ...shown].filter((row) => remaining(row).length === 0),
  );
  replaceInLists(store, (row) => {
    if (!isDraft(row) || !row.draftIds?.some(isGone)) return row;
    return { ...row, draftIds: remaining(row) };
  });
}
