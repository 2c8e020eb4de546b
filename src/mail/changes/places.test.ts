/*
 * Runs the changes to cached mail against a store made by `createTestStore` and checks what the
 * cached answers hold afterwards. A case seeds lists with `put`, calls one or more functions under
 * test, and compares ids and totals through `read`. The store is replaced before each case, so no
 * cached list carries over. The expectations tell three outcomes apart: a list that is edited in
 * place, one that stays as it was, and one that is dropped because its query can't be judged from
 * the rows.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { createTestStore } from '@/api/testing/createTestStore';
import { messageApi } from '@/mail/lists/messageApi';
import { syncMailboxListToCache } from '@/mail/lists/messageCacheSync';
import type { MessageRow } from '@/mail/records';
import type { StoreAccess } from '@/store/state';
import { takeMessages } from './places';
import { loseThreads, receiveMessage, receiveThreadSeen, receiveUpdates } from './received';

const { getMessages, getMailboxMessagesPage, getThreads } = messageApi.endpoints;

/**
 * Unread, without a star and alone in its thread unless `more` says otherwise. The dates are
 * equal, so a case can't rely on them for order.
 */
const row = (id: number, more: Partial<MessageRow> = {}): MessageRow => ({
  id,
  mailbox: 'inbox',
  thread: `t${id}`,
  idate: '2025-01-30T10:00:00Z',
  date: '2025-01-30T10:00:00Z',
  from: { name: '', address: 'ann@example.com' },
  subject: '',
  intro: '',
  seen: false,
  flagged: false,
  ...more,
});

let store: StoreAccess;
beforeEach(() => {
  store = createTestStore() as unknown as StoreAccess;
});

/**
 * Fills both endpoints with the same rows, because `read` expects them to agree.
 */
const put = (params: string, results: MessageRow[], mailbox = 'inbox') =>
  store.dispatch(
    messageApi.util.upsertQueryEntries([
      { endpointName: 'getMessages', arg: { mailbox, params }, value: { total: results.length, results } },
      {
        endpointName: 'getMailboxMessagesPage',
        arg: { mailbox, params },
        value: { total: results.length, results },
      },
    ]),
  );

/** Ids and total of the cached list; null once the cache has dropped it. */
function read(params = '', mailbox = 'inbox'): [number[], number] | null {
  const [list, page] = [getMessages, getMailboxMessagesPage].map(
    (endpoint) => endpoint.select({ mailbox, params })(store.getState()).data,
  );
  // Fails too when only one endpoint has dropped the list, since `undefined` then meets an array.
  expect(page?.results).toEqual(list?.results);
  // An emptied list gives `[[], 0]`, which is not the same result as null.
  return list ? [list.results.map(({ id }) => id), list.total] : null;
}

const readRow = (id: number, params = '') =>
  getMessages
    .select({ mailbox: 'inbox', params })(store.getState())
    .data?.results.find((listed) => listed.id === id);

describe('a thread that changed elsewhere', () => {
  beforeEach(() => {
    put('', [row(1), row(2)]);
    put('?seen=false', [row(1), row(2)]);
    put('?seen=true&address=a1', [row(3, { seen: true })]);
  });

  test('is removed from lists whose filter rejects it, and lists that may now lack it are dropped', () => {
    // Kept to compare by identity below: a row of another thread must stay the same object, or it
    // would be drawn again.
    const other = readRow(2);
    // Row 1 leaves the unread list, so its total falls from 2 to 1. The list of read mail with an
    // address may now lack row 1, hence null.
    receiveThreadSeen(store, 't1', true);
    expect([read(), read('?seen=false'), read('?seen=true&address=a1')]).toEqual([
      [[1, 2], 2],
      [[2], 1],
      null,
    ]);
    expect(readRow(1)?.seen).toBe(true);
    expect(readRow(2)).toBe(other);
  });

  test('loses its star in lists of starred mail, and only named messages get one in the open thread', () => {
    put('?flagged=true', [row(1, { flagged: true })]);
    receiveUpdates(store, [{ thread: 't1', mailbox: 'inbox', uid: 1 }], { flagged: false });
    expect(read('?flagged=true')).toEqual([[], 0]);

    // Message 5 is only in the open thread. Starring it must also star row 1 in the lists, which
    // stands for the whole thread, but not message 1 inside the thread.
    const results = [row(1), row(5, { thread: 't1' })];
    store.dispatch(
      messageApi.util.upsertQueryEntries([
        { endpointName: 'getThreads', arg: { threadId: 't1' }, value: { results } },
      ]),
    );
    receiveUpdates(store, [{ thread: 't1', mailbox: 'inbox', uid: 5 }], { flagged: true });
    const thread = getThreads.select({ threadId: 't1' })(store.getState()).data;
    expect(thread?.results.map(({ flagged }) => flagged)).toEqual([false, true]);
    expect(readRow(1)?.flagged).toBe(true);
  });

  test('is gone everywhere once it is deleted', () => {
    loseThreads(store, ['t1', '']);
    expect([read(), read('?seen=false')]).toEqual([
      [[2], 1],
      [[2], 1],
    ]);
  });
});

test('a new message joins the lists that can be judged on the device; the others are loaded again', () => {
  for (const params of ['', '?seen=false', '?flagged=true', '?address=a1']) put(params, [row(1)]);
  put('', [row(1, { mailbox: 'sent' })], 'sent');
  // Message 9 is unread and has no star: it joins the first two lists, and the starred list
  // rejects it without being dropped. The address can't be judged, so that list goes.
  receiveMessage(store, row(9));
  expect(['', '?seen=false', '?flagged=true', '?address=a1'].map((params) => read(params))).toEqual([
    [[9, 1], 2],
    [[9, 1], 2],
    [[1], 1],
    null,
  ]);
  // The list of another folder keeps its rows and total.
  expect(read('', 'sent')).toEqual([[1], 1]);
});

test('a page replaces only lists that answer the same query', () => {
  put('', [row(1), row(2)]);
  put('?seen=false', [row(1)]);
  syncMailboxListToCache(store, 'inbox', '?seen=false', { total: 1, results: [row(7)] });
  expect([read(), read('?seen=false')]).toEqual([
    [[1, 2], 2],
    [[7], 1],
  ]);
});

test('rows that the user removed come back to their places, and not twice', () => {
  const rows = [row(1), row(2), row(3)];
  put('', rows);
  const readPage = () =>
    getMailboxMessagesPage.select({ mailbox: 'inbox', params: '' })(store.getState()).data;
  const ids = () => readPage()?.results.map(({ id }) => id);
  // Out of list order on purpose: places come from the indexes noted in the list, 0 for row 1 and
  // 2 for row 3. Id 99 is not listed, and id 2 in another folder must not take the inbox's row 2.
  const taken = [row(3), row(1), row(99), row(2, { mailbox: 'sent' })];
  const putBack = takeMessages(store, taken);
  expect([ids(), readPage()?.total]).toEqual([[2], 1]);
  putBack(taken);
  // The second call finds the rows present, so neither the ids nor the total of 3 may grow.
  putBack(taken);
  expect([ids(), readPage()?.total]).toEqual([[1, 2, 3], 3]);
});
