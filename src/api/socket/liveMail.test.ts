/*
 * Drives the live mail socket from end to end: a test store signs in as alice and connects to a
 * local service, and the tests compare what the store shows with what the service was asked. Each
 * test starts from a reset service and a new store with the inbox open; `connect` then waits until
 * the list has been read after connecting, so that later requests can be counted. Mail is changed
 * through `deliver`, through events sent to the service, or through the store's own requests. What
 * follows arrives by itself, so checks wait with `eventually` or `settle`.
 */
import { afterAll, afterEach, beforeEach, describe, expect, test, vi } from 'vitest';

/**
 * Hoisted code runs before the imports below it are evaluated, so the service is already up when
 * the application's modules load. That is also why the helper is imported dynamically here.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('../testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import type { AppDispatch } from '@/app/storeState';
import { aliasActions } from '@/mail/store/aliasSlice';
import { mailboxActions } from '@/mail/store/mailboxSlice';
import { messageActions } from '@/mail/store/messageSlice';
import type { AliasRecord, MessageFilter } from '@/mail/store/types';
import { mailboxApi } from '../layers/mailboxApi';
import { messageApi } from '../layers/messageApi';
import { createTestStore } from '../testing/createTestStore';
import { createMailboxesSocket, disposeMailboxesSocket, getSocketInstance } from '.';

const INBOX = 'alice-inbox';
const { getMessages, getMailboxMessagesPage, getThreads, updateMessages, moveMessage, deleteMessage } =
  messageApi.endpoints;
const { deleteThreads } = messageApi.endpoints;

let store: ReturnType<typeof createTestStore>;
const notify = vi.fn();
/** Generous, so that a busy machine does not look like a fault. */
const eventually = <T>(check: () => T | Promise<T>) => vi.waitFor(check, { timeout: 10_000 });
// Longer than one wait of `eventually`: a check that never holds fails after 10 seconds with its
// own assertion, before the 30 seconds of the test run out.
vi.setConfig({ testTimeout: 30_000 });

const anew = { forceRefetch: true, subscribe: false };

const getMail = () => store.getState().message;
const ids = () => getMail().data.results.map(({ id }) => id);
const findRow = (id: number) => getMail().data.results.find((row) => row.id === id);
/**
 * Looks only in the cache and asks nothing. `params` is part of the key, so the whole list and a
 * filtered one are separate entries, and the result is undefined for a list that was never read.
 */
const readPage = (mailbox: string, params = '') =>
  getMailboxMessagesPage.select({ mailbox, params })(store.getState()).data;

/**
 * The filter and `params` have to be given to match, such as `['starred']` with `?flagged=true`;
 * nothing here derives one from the other. The folder must already be in the store, or the
 * selection becomes null.
 */
async function open(mailbox: string, filter: MessageFilter = 'all', params = '') {
  const folder = store.getState().mailbox.data.find(({ id }) => id === mailbox);
  store.dispatch(mailboxActions.setSelected(folder ?? null));
  store.dispatch(messageActions.setFilter(filter));
  await store.dispatch(getMessages.initiate({ mailbox, params }, anew));
}

const deliver = async (more: object = {}) => {
  const message = {
    to: 'alice',
    from: { name: 'Zoe', address: 'zoe@example.com' },
    subject: 'Hello',
    ...more,
  };
  return (await service.dev('POST', '/messages', message)).body as { uid: number; thread: string };
};

const FOLDERS = 'GET /v1/mailboxes';
const LIST = `GET /v1/mailboxes/${INBOX}/messages`;
const countOf = async (line: string) => (await service.log()).filter((entry) => entry === line).length;

/** Waits until nothing is asked any more: the pause before the folders are read, and the answer. */
async function settle() {
  // Requests made up to now don't count. If the folders were read before this call and no event
  // follows, the wait fails, so call it right after the change, within the 400 ms pause that
  // precedes the reading.
  const requests = await service.log();
  await eventually(async () => {
    const folders = (await service.log()).slice(requests.length).includes(FOLDERS);
    expect(folders && !store.getState().mailbox.isValidating && !getMail().isValidating).toBe(true);
  });
}

const openSocket = () => (store.dispatch as AppDispatch)(createMailboxesSocket({ notify }));

/** The list has been read anew after the connection was made. */
async function connect(list = LIST) {
  // Counted before the socket opens, as the reading may follow at once. `list` must name the query
  // of the list on screen: with a filter open, the plain `LIST` line is not the one that is asked
  // for.
  const refreshes = await countOf(list);
  openSocket();
  await eventually(async () => expect(await countOf(list)).toBe(refreshes + 1));
  await eventually(() => expect(getMail().isValidating).toBe(false));
}

// The order matters: the session has to be registered before anything is asked for alice, and
// `open` finds the inbox only among folders that have been read.
beforeEach(async () => {
  await service.dev('POST', '/reset');
  notify.mockClear();
  store = createTestStore();
  store.dispatch(userActions.clean());
  store.dispatch(userActions.registerAuthSession({ userId: 'u_alice', accessToken: 'legacy-u_alice' }));
  await store.dispatch(mailboxApi.endpoints.getMailboxes.initiate({ mailbox: '' }));
  await open(INBOX);
});
afterEach(disposeMailboxesSocket);
afterAll(() => service.close());

describe('a new message', () => {
  test('comes first, redraws nothing else, and is there when the user comes back', async () => {
    await connect();
    const rows = getMail().data.results;
    const { uid } = await deliver();
    await settle();
    expect(ids()).toEqual([uid, ...rows.map(({ id }) => id)]);
    // The old rows must be the same objects, not equal copies, since an unchanged object is what
    // lets a row skip its redrawing.
    expect(
      getMail()
        .data.results.slice(1)
        .every((row, index) => row === rows[index]),
    ).toBe(true);
    expect(readPage(INBOX)?.results).toBe(getMail().data.results);
    // One reading by `open` and one by `connect`: the new message itself cost none.
    expect(await countOf(LIST)).toBe(2);
    expect(store.getState().mailbox.data[0]?.unseen).toBe(15);
  });

  test('stays out of a filtered list that refuses it, and joins the whole one behind it', async () => {
    await open(INBOX, ['starred'], '?flagged=true');
    await connect(`${LIST}?flagged=true`);
    const shown = ids();
    const { uid } = await deliver();
    await settle();
    expect(ids()).toEqual(shown);
    // The whole list was cached under empty params when `beforeEach` opened the inbox, so it can
    // take the row while the starred list stays as it was.
    expect(readPage(INBOX)?.results[0]?.id).toBe(uid);
  });

  test('for another folder waits there until it is opened', async () => {
    await connect();
    const shown = getMail().data;
    await deliver({ folder: 'alice-travel' });
    await settle();
    expect(getMail().data).toBe(shown);
    expect(getMail().staleMailboxIds).toEqual(['alice-travel']);
  });

  test('in a list for one address is left to the service to judge', async () => {
    store.dispatch(aliasActions.setSelected({ id: 'ad_alice_news' } as AliasRecord));
    await open(INBOX, 'all', '?address=ad_alice_news');
    await connect(`${LIST}?address=ad_alice_news`);
    const shown = ids();
    await deliver();
    // `open` and `connect` account for two readings; the third is the question to the service
    // whether the new message belongs here.
    await eventually(async () => expect(await countOf(`${LIST}?address=ad_alice_news`)).toBe(3));
    await settle();
    expect(ids()).toEqual(shown);
  });

  test('appears in its thread while that is open', async () => {
    const subscription = store.dispatch(getThreads.initiate({ threadId: 't_alice_71' }));
    const before = (await subscription).data?.results.length ?? 0;
    await connect();
    await deliver({ thread: 't_alice_71' });
    const read = () => getThreads.select({ threadId: 't_alice_71' })(store.getState()).data?.results;
    await eventually(() => expect(read()).toHaveLength(before + 1));
    subscription.unsubscribe();
  });
});

describe('what happens to mail elsewhere', () => {
  test('takes a moved message away, and leaves the rest of its thread', async () => {
    await connect();
    // Both messages belong to one thread. The fallback serves a list that has no row for 71 yet;
    // it must have one after 93 is gone.
    expect(findRow(93)?.thread).toBe(findRow(71)?.thread ?? 't_alice_71');
    const batch = [{ mailbox: INBOX, uid: 93, sourceMailbox: INBOX }];
    await store.dispatch(moveMessage.initiate({ destination: 'alice-travel', batch }));
    await eventually(() => expect([findRow(93), findRow(71)?.thread]).toEqual([undefined, 't_alice_71']));
  });

  test('brings mail that moved here to its place', async () => {
    await connect();
    const threads = ['t_alice_504'];
    await store.dispatch(moveMessage.initiate({ destination: INBOX, threads }));
    await eventually(() =>
      expect(getMail().data.results.some(({ thread }) => thread === threads[0])).toBe(true),
    );
    const dates = getMail().data.results.map(({ idate }) => idate);
    expect(dates).toEqual([...dates].sort().reverse());
  });

  test('shows moved mail in a cached folder, also for the next visit', async () => {
    const travel = { mailbox: 'alice-travel', params: '' };
    // The folder needs a cached list first: `refreshCachedFolder` reads nothing for a folder
    // without one and leaves only the stale mark.
    await store.dispatch(getMailboxMessagesPage.initiate(travel, anew));
    await connect();
    await store.dispatch(moveMessage.initiate({ destination: 'alice-travel', threads: ['t_alice_94'] }));
    await eventually(() => expect(readPage('alice-travel')?.results[0]?.thread).toBe('t_alice_94'));
    expect(getMail().staleMailboxIds).toEqual(['alice-travel']);
  });

  test('takes deleted messages and threads away', async () => {
    await connect();
    await store.dispatch(deleteMessage.initiate({ mailbox: INBOX, message: 94 }));
    await store.dispatch(deleteThreads.initiate({ mailbox: INBOX, threads: ['t_alice_92'] }));
    await eventually(() => expect([findRow(94), findRow(92)]).toEqual([undefined, undefined]));
    await settle();
    expect(readPage(INBOX)).toEqual(getMail().data);
    expect(getMail().data.total).toBe(89);
  });

  test('changes what is read: in the list, and which rows a filter shows', async () => {
    await open(INBOX, ['unread'], '?seen=false');
    await connect(`${LIST}?seen=false`);
    expect(findRow(94)).toBeDefined();
    const send = (seen: boolean) =>
      store.dispatch(updateMessages.initiate({ threads: ['t_alice_94'], seen }));
    await send(true);
    // This wait gives the last check its meaning: the row has to be gone first, or `seen` would
    // still be false from the start.
    await eventually(() => expect(findRow(94)).toBeUndefined());
    expect(readPage(INBOX)?.results.find(({ id }) => id === 94)?.seen).toBe(true);
    await send(false);
    await eventually(() => expect(findRow(94)?.seen).toBe(false));
  });

  test('stars a thread, and takes the star away only when no message has one', async () => {
    await connect();
    const star = (uid: number, flagged: boolean) =>
      store.dispatch(
        updateMessages.initiate({ messages: [{ thread: 't_alice_71', mailbox: INBOX, uid }], flagged }),
      );
    await star(71, true);
    await eventually(() => expect(findRow(93)?.flagged).toBe(true));
    await star(93, true);
    await star(71, false);
    // The star is already there before the events arrive, so an immediate check would prove
    // nothing; `settle` lets them take effect first.
    await settle();
    expect(findRow(93)?.flagged).toBe(true);
    await star(93, false);
    await eventually(() => expect(findRow(93)?.flagged).toBe(false));
  });
});

test('a hundred events in a row cost one reading of the folders and none of the list', async () => {
  await connect();
  // Lets the reading of the folders that follows the connection finish, so that it isn't counted
  // with the burst.
  await settle();
  const folders = await countOf(FOLDERS);
  const lists = await countOf(LIST);
  const rows = getMail().data.results;
  const burst = Array.from({ length: 100 }, (_, index) =>
    service.dev('POST', '/events', {
      userId: 'u_alice',
      name: 'thread.seen',
      payload: { threadId: 't_alice_94', value: index % 2 === 0 },
    }),
  );
  await Promise.all(burst);
  await settle();
  expect([await countOf(FOLDERS), await countOf(LIST)]).toEqual([folders + 1, lists]);
  // The events all concern one thread, so at most its row may be a new object, however often
  // `seen` flipped.
  expect(getMail().data.results.filter((row, index) => row !== rows[index]).length).toBeLessThanOrEqual(1);
});

test('a changed profile is told to the user and read', async () => {
  await connect();
  await service.dev('POST', '/events', { userId: 'u_alice', name: 'profile.changed' });
  await eventually(() => expect(store.getState().user.data?.name).toBe('Alice Hart'));
  expect(notify).toHaveBeenCalledExactlyOnceWith('Your profile changed');
});

describe('the connection', () => {
  test('comes back after it was lost, and reads what was missed', async () => {
    await store.dispatch(getMailboxMessagesPage.initiate({ mailbox: 'alice-travel', params: '' }, anew));
    await connect();
    await service.dev('POST', '/rules', { path: '/socket.io', times: 1, status: 503 });
    await service.dev('POST', '/events', { userId: 'u_alice', name: 'disconnect' });
    // The message has to be sent while the socket is down; it then reaches the list through a new
    // reading and not through an event.
    await eventually(() => expect(getSocketInstance()?.connected).toBe(false));
    const { uid } = await deliver();
    await eventually(() => expect(ids()[0]).toBe(uid));
    expect(getMail().staleMailboxIds).toEqual(['alice-travel']);
  });

  test('is tried again when no token could be had', async () => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => {});
    store.dispatch(userActions.dropAccountBearer('u_alice'));
    await service.dev('POST', '/rules', { path: '/v1/auth/ws/token', times: 1, status: 500 });
    openSocket();
    await eventually(async () => expect(await countOf('GET /v1/auth/ws/token')).toBe(2));
    log.mockRestore();
  });

  test('is one at a time, and ends for good', async () => {
    openSocket();
    await connect();
    expect((await service.dev('GET', '/state?user=u_alice')).body.sockets).toBe(1);
    disposeMailboxesSocket();
    expect(getSocketInstance()).toBeNull();
    await eventually(async () =>
      expect((await service.dev('GET', '/state?user=u_alice')).body.sockets).toBe(0),
    );
    const rows = ids();
    await deliver();
    expect(ids()).toEqual(rows);
  });
});
