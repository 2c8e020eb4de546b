/*
 * Runs the message reducer as a pure function: the tests build a small state, pass actions through
 * it and compare ids, total and selection. Where an action should have no effect they compare with
 * `toBe`, because returning the same object is part of the contract, not just returning equal
 * content. The rows are built so that a higher id means an older message, which makes ascending
 * ids a list with the newest first.
 */
import { describe, expect, test } from 'vitest';
import type { MessageRow } from '@/mail/records';
import { messageActions, messageReducer } from './messageSlice';
import type { MessageState } from './types';

/**
 * The received time falls by one minute for each id, so row 3 is newer than row 4. `date` is the
 * same for all rows, so only `idate` can tell them apart in tests that depend on order.
 */
const row = (id: number, more: Partial<MessageRow> = {}): MessageRow => ({
  id,
  mailbox: 'inbox',
  thread: `t${id}`,
  idate: new Date(Date.UTC(2025, 0, 31) - id * 60_000).toISOString(),
  date: '2025-01-30T10:00:00Z',
  from: { name: 'Ann', address: 'ann@example.com' },
  subject: `Subject ${id}`,
  intro: '',
  seen: false,
  ...more,
});

/**
 * An undefined state and an action the slice doesn't know yield the initial state.
 */
const initial = messageReducer(undefined, { type: 'start' });

/**
 * The total matches the number of rows unless a test replaces `data` afterwards, so a wrong count
 * after an action comes from the reducer.
 */
function listOf(results: MessageRow[], more: Partial<MessageState> = {}): MessageState {
  return { ...initial, data: { total: results.length, results }, dataMailboxId: 'inbox', ...more };
}

const ids = (state: MessageState) => state.data.results.map(({ id }) => id);

const ref = (id: number, mailbox = 'inbox') => ({ id, mailbox, thread: `t${id}`, sourceMailbox: mailbox });

describe('rows removed before the service confirms it', () => {
  test('return to their places, and not twice', () => {
    const rows = [row(1), row(2), row(3), row(4)];
    const removed = messageReducer(
      listOf(rows),
      messageActions.optimisticRemoveMessages({ messageIds: [1, 3] }),
    );
    expect(ids(removed)).toEqual([2, 4]);
    expect(removed.data.total).toBe(2);

    // The snapshots are out of order on purpose. Row 4 was not removed and must not appear twice,
    // and index 99 lies beyond the end, so row 9 goes last. Three rows are really added, which
    // takes the total from 2 to 5.
    const snapshots = [
      { message: rows[2]!, index: 2 },
      { message: rows[0]!, index: 0 },
      { message: rows[3]!, index: 3 },
      { message: row(9), index: 99 },
    ];
    const restored = messageReducer(
      removed,
      messageActions.restoreOptimisticMessages({ messages: snapshots }),
    );
    expect(ids(restored)).toEqual([1, 2, 3, 4, 9]);
    expect(restored.data.total).toBe(5);
    // With every snapshot already listed, a second restore has to return the very same state.
    expect(messageReducer(restored, messageActions.restoreOptimisticMessages({ messages: snapshots }))).toBe(
      restored,
    );
  });

  test('return to where their date puts them when the list has changed meanwhile', () => {
    const shrunk = listOf([row(4), row(5)]);
    // Index 2 would put row 3 behind row 5 in the shortened list. Its date is newer than that of
    // row 4, so it belongs at the front.
    const messages = [{ message: row(3), index: 2 }];
    expect(ids(messageReducer(shrunk, messageActions.restoreOptimisticMessages({ messages })))).toEqual([
      3, 4, 5,
    ]);
  });
});

describe('flags from the service', () => {
  const update = (updates: Partial<MessageRow>, filter: MessageState['filter'], mailbox = 'inbox') =>
    messageActions.updateMessageFlags({
      updates,
      messages: [{ mailbox, uid: 1 }],
      currentMailboxId: 'inbox',
      filter,
    });

  test('remove a row that no longer passes the filter from the list, but not from the reader’s selection', () => {
    // The second reference has the same id in another folder; neither it nor the matching one may
    // be lost when row 1 leaves the list.
    const state = listOf([row(1), row(2)], { selected: [ref(1), ref(1, 'other')] });
    const next = messageReducer(state, update({ seen: true }, ['unread']));
    expect(ids(next)).toEqual([2]);
    expect(next.data.total).toBe(1);
    expect(next.selected).toBe(state.selected);
  });

  test('remove a row that fails the filter, even if its values haven’t changed', () => {
    // Row 1 is already seen, so the update changes no value. It must still go, because the check
    // against the filter doesn't depend on a change.
    const state = listOf([row(1, { seen: true }), row(2)]);
    expect(ids(messageReducer(state, update({ seen: true }, ['unread'])))).toEqual([2]);
  });

  test('leave the list alone when nothing changes', () => {
    const state = listOf([row(1, { seen: true }), row(2)]);
    expect(messageReducer(state, update({ seen: true }, 'all'))).toBe(state);
    // The message named here is in `other` while `inbox` is current, so id 1 of the inbox must
    // stay untouched.
    expect(messageReducer(state, update({ seen: false }, 'all', 'other'))).toBe(state);
    // Row 1 does change here, yet its neighbour keeps its object, so that a comparison by
    // reference sees one changed row.
    expect(messageReducer(state, update({ seen: false }, 'all')).data.results[1]).toBe(state.data.results[1]);
  });
});

describe('an incoming message', () => {
  const add = (message: MessageRow, filter: MessageState['filter'] = 'all') =>
    messageActions.addIncomingMessage({ message, currentMailboxId: 'inbox', filter });

  // Columns are the case name, the incoming row, the expected ids and the expected total. A listed
  // message or thread is replaced and moved to the front, so the total stays 2; only a really new
  // row raises it to 3.
  test.each([
    ['new', row(9), [9, 1, 2], 3],
    ['already listed', row(2), [2, 1], 2],
    ['of a listed thread', row(9, { thread: 't2' }), [9, 1], 2],
    ['for another folder', row(9, { mailbox: 'sent' }), [1, 2], 2],
  ])('%s', (_, message, expectedIds, total) => {
    const next = messageReducer(listOf([row(1), row(2)]), add(message));
    expect(ids(next)).toEqual(expectedIds);
    expect(next.data.total).toBe(total);
  });

  test('without a thread never replaces another one without a thread', () => {
    // An empty and an absent thread are both tried, since comparing thread values alone would take
    // two such messages for one conversation.
    const state = listOf([row(1, { thread: '' }), row(2, { thread: undefined })]);
    expect(ids(messageReducer(state, add(row(9, { thread: '' }))))).toEqual([9, 1, 2]);
    expect(ids(messageReducer(state, add(row(9, { thread: undefined }))))).toEqual([9, 1, 2]);
  });

  test('that the filter rejects stays out; a missing total is counted again', () => {
    const state = listOf([row(1)]);
    expect(messageReducer(state, add(row(9), ['read']))).toBe(state);
    // NaN stands for an unknown total. Adding 1 to it would give NaN again, so the rows are
    // counted: one listed plus the new one makes 2.
    const uncounted = { ...state, data: { ...state.data, total: Number.NaN } };
    expect(messageReducer(uncounted, add(row(9))).data.total).toBe(2);
  });
});

test('merged rows keep the cursor unless one is given, even an empty one', () => {
  const state = listOf([row(1), row(3)]);
  const withCursor = { ...state, data: { ...state.data, nextCursor: 'c1' } };
  // The total of 7 is taken from the payload and isn't derived from the three rows.
  const merge = { incoming: [row(2)], total: 7, filter: 'all' as const };
  const kept = messageReducer(withCursor, messageActions.mergeMissingMessages(merge));
  expect([ids(kept), kept.data.total, kept.data.nextCursor]).toEqual([[1, 2, 3], 7, 'c1']);
  const emptied = messageReducer(
    withCursor,
    messageActions.mergeMissingMessages({ ...merge, nextCursor: '' }),
  );
  expect(emptied.data.nextCursor).toBe('');
});

test('events remove only what they name, from list and selection', () => {
  const state = listOf([row(1), row(2), row(3, { thread: '' })], { selected: [ref(1), ref(2)] });
  const lose = (...uids: [mailbox: string, uid: number][]) =>
    messageActions.loseMessages(uids.map(([mailbox, uid]) => ({ mailbox, uid })));
  // Row 2 is in the inbox, so the entry for uid 2 in `sent` must not touch it or its selection. A
  // uid identifies a message only together with its folder.
  const moved = messageReducer(state, lose(['inbox', 1], ['sent', 2]));
  expect([ids(moved), moved.selected]).toEqual([[2, 3], [ref(2)]]);
  expect(messageReducer(state, lose(['sent', 1]))).toBe(state);
  // A total of 0 must not drop to -1 when a row is removed.
  const uncounted = { ...state, data: { ...state.data, total: 0 } };
  expect(messageReducer(uncounted, lose(['inbox', 1])).data.total).toBe(0);

  // The empty thread id must not match row 3, whose thread is empty too.
  expect(ids(messageReducer(state, messageActions.removeThreads(['t2', ''])))).toEqual([1, 3]);
  // Marking thread t2 as seen makes row 2 fail the unread filter, so it leaves the list.
  const seen = messageActions.markThreadSeen({ threadId: 't2', value: true, filter: ['unread'] });
  expect(ids(messageReducer(state, seen))).toEqual([1, 3]);
});

test('a folder is marked stale once and forgotten once', () => {
  // Blank ids are skipped and the repeated `a` is kept once, in the order of first appearance.
  const marked = messageReducer(initial, messageActions.markMailboxesStale(['a', '', 'a', 'b']));
  expect(marked.staleMailboxIds).toEqual(['a', 'b']);
  expect(messageReducer(marked, messageActions.markMailboxesStale(['b']))).toBe(marked);
  const cleared = messageReducer(marked, messageActions.clearMailboxStale('a'));
  expect(cleared.staleMailboxIds).toEqual(['b']);
  expect(messageReducer(cleared, messageActions.clearMailboxStale('a'))).toBe(cleared);
  expect(messageReducer(cleared, messageActions.clean())).toEqual(initial);
});
