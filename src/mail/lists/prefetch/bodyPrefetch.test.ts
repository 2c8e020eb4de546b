/*
 * Checks loading message bodies ahead of time: which messages are picked, how an answer is shared
 * and restored, and when the queue starts and stops. The middle group runs a real store against a
 * local service and counts the requests in its log, so a body that comes from a cache shows up as
 * a missing request. The last group uses fake timers and a hand-made loader, with no store or
 * service.
 */
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';

/**
 * `vi.hoisted` runs before the imports below, so the service is up when those modules are
 * evaluated. That is also why its own import is dynamic.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { resetStoreForAccountSwitch } from '@/accounts/resets';
import { createTestStore } from '@/api/testing/createTestStore';
import { messageBodyCache } from '@/mail/bodies/messageBodyCache';
import type { MessageRow } from '@/mail/records';
import type { AppDispatch } from '@/store/state';
import { messageApi } from '../messageApi';
import { messageActions } from '../messageSlice';
import {
  forgetPrefetching,
  hydrateMessageBodies,
  type PrefetchItem,
  pickInitialItems,
  prefetchMessage,
  startPrefetching,
} from './bodyPrefetch';

const INBOX = 'alice-inbox';
const USER = 'u_alice';
const item = (id: string, more: Partial<PrefetchItem> = {}) => ({
  id,
  mailboxId: INBOX,
  isRead: true,
  ...more,
});

afterAll(() => service.close());

test('unread mail comes first, and messages that can’t be loaded ahead are left out', () => {
  const emails = [
    item('1'),
    item('2', { isRead: false }),
    item('3', { encrypted: true }),
    item('4', { encryptionType: 'v2v' }),
    item('abc'),
    item('5', { encryptedContent: { expiredAt: '2020-01-01T00:00:00Z' } }),
    item('6'),
    item('7', { isRead: false }),
    item('8'),
  ];
  // Unread 2 and 7 come first, then read 1 and 6 in list order; the limit of 4 cuts off 8.
  // Encrypted messages and the id that isn't a number are skipped.
  expect(pickInitialItems(emails, 4, false).map(({ id }) => id)).toEqual(['2', '7', '1', '6']);
  expect(pickInitialItems(emails, 4, true)).toEqual([]);
});

describe('a message', () => {
  let store: ReturnType<typeof createTestStore>;
  let dispatch: AppDispatch;
  const prefetch = (id: number) => dispatch(prefetchMessage({ mailbox: INBOX, id }, USER));
  // Only selects from the store and sends nothing, so reading can't distort the request count.
  const read = (id: number) =>
    messageApi.endpoints.getMessage.select({ mailbox: INBOX, id })(store.getState()).data;
  const requests = async () => (await service.log()).filter((line) => line.includes('/messages/'));

  beforeEach(async () => {
    await service.reset();
    // The body cache and the prefetch records live outside the store; without clearing them, a new
    // store would still find the previous test's message.
    messageBodyCache.clear();
    forgetPrefetching();
    store = createTestStore();
    dispatch = store.dispatch as AppDispatch;
    store.dispatch(userActions.registerAuthSession({ userId: USER, accessToken: 'legacy-u_alice' }));
  });

  test('is requested once, even if several callers want it', async () => {
    // Two calls overlap and a third follows after the answer, which covers both a running and a
    // finished request.
    await Promise.all([prefetch(94), prefetch(94)]);
    await prefetch(94);
    expect(read(94)?.subject).toBe('Your verification code');
    expect(await requests()).toHaveLength(1);
  });

  test('that is stored on the device isn’t requested, and has the read mark of its row', async () => {
    await prefetch(94);
    // Empties the query cache but not the stored bodies, so the next prefetch has to be served
    // from those.
    store.dispatch(messageApi.util.resetApiState());
    await prefetch(94);
    expect(read(94)).toBeDefined();
    store.dispatch(messageApi.util.resetApiState());
    // The row is marked as seen, unlike the stored body, to show that the row's mark wins.
    const row = { ...read(94), mailbox: INBOX, id: 94, seen: true } as MessageRow;
    const data = { total: 1, results: [row] };
    store.dispatch(messageActions.setDataForMailbox({ data, mailboxId: INBOX }));
    dispatch(hydrateMessageBodies(USER));
    expect(read(94)?.seen).toBe(true);
    expect(await requests()).toHaveLength(1);
  });

  test('is there again when its account is back on screen', async () => {
    await prefetch(94);
    // Hydrating once before the switch must not stop the later call from filling the emptied cache
    // again.
    dispatch(hydrateMessageBodies(USER));
    resetStoreForAccountSwitch(dispatch);
    expect(read(94)).toBeUndefined();
    dispatch(hydrateMessageBodies(USER));
    expect(read(94)).toBeDefined();
  });
});

describe('reading ahead', () => {
  beforeEach(() => {
    vi.useFakeTimers();
    // Vitest runs a function returned from `beforeEach` as the cleanup after each test.
    return () => vi.useRealTimers();
  });

  test('begins when the list has stopped changing, and loads one message after another', async () => {
    const wanted: string[] = [];
    // Each load replaces `finish`, so calling it completes the most recent one.
    let finish = () => {};
    const prefetch = (id: string) => {
      wanted.push(id);
      return new Promise<void>((resolve) => {
        finish = resolve;
      });
    };
    const endFirst = startPrefetching(['a'], 1, prefetch);
    // The first run is ended after 449 ms, before its waiting time is over, so `a` is never
    // requested.
    await vi.advanceTimersByTimeAsync(449);
    endFirst();
    const endSecond = startPrefetching(['b', 'c', 'd'], 1, prefetch);
    await vi.advanceTimersByTimeAsync(460);
    expect(wanted).toEqual(['b']);
    finish();
    // Advancing by 0 ms lets the promise callbacks run, which is when the next load starts.
    await vi.advanceTimersByTimeAsync(0);
    expect(wanted).toEqual(['b', 'c']);
    endSecond();
    // Completing `c` after the end must not start `d`.
    finish();
    await vi.advanceTimersByTimeAsync(1000);
    expect(wanted).toEqual(['b', 'c']);
  });
});
