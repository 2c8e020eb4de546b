/*
 * Runs a mail session against a local service and checks that the store ends up showing what the
 * service holds, whether it learns of a change by an event or by reading again. A test usually
 * opens a list, connects, lets the service or an endpoint change something, and then waits with
 * `eventually` for a result or with `settle` for quiet. Rules posted to the service make chosen
 * requests fail, wait or never end. Request counts taken before a change show whether the store
 * used the event itself or asked the service.
 */
import { afterAll, afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';

/**
 * `vi.hoisted` runs before the static imports, so the service is already up when the application's
 * modules are loaded.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { aliasActions } from '@/addresses/aliases/aliasSlice';
import type { AliasRecord } from '@/addresses/types';
import { ASK_SERVICE } from '@/api/freshAnswers';
import {
  eventually,
  FOLDERS_REQUEST,
  INBOX,
  INBOX_REQUEST,
  type MailSession,
  startMailSession,
} from '@/api/testing/mailSession';
import { getMailChanges } from '@/mail/changes';
import { messageApi } from '@/mail/lists/messageApi';
import { messageActions } from '@/mail/lists/messageSlice';
import type { StoreAccess } from '@/store/state';
import { hurryClock } from '@/testing/hurriedClock';
import { disposeMailboxesSocket, getSocketInstance } from '.';

const {
  getMailboxMessagesPage,
  getThreads,
  updateMessages,
  moveMessage,
  deleteMessage,
  deleteThreads,
  refreshMessages,
} = messageApi.endpoints;

/**
 * Hoisted because the mock factory below runs while the imports are loaded, when an ordinary
 * constant would not be initialised yet. The factory puts the application's listener into
 * `report`, and tests call it to announce a change of the network.
 */
const network = vi.hoisted(() => ({ report: (_isOnline: boolean) => {} }));
vi.mock('@/platform/connectivity', () => ({
  onConnectivityChange: (listener: (isOnline: boolean) => void) => {
    network.report = listener;
    return () => {};
  },
}));

let session: MailSession;
let store: MailSession['store'];
beforeEach(async () => {
  session = await startMailSession(service);
  store = session.store;
});
// The current connection is held by a module and outlives the session of a test. Left open, it
// would go on working for the store of a finished test.
afterEach(disposeMailboxesSocket);
afterAll(() => service.close());

describe('a new message', () => {
  test('comes first, redraws nothing else, and is there when the user comes back', async () => {
    await session.connect();
    await session.settle();
    const rows = session.getMail().data.results;
    // Counted after things have settled, so that readings caused by the connection itself are not
    // blamed on the new message.
    const readings = await session.countOf(INBOX_REQUEST);
    const { uid } = await session.deliver();
    await session.settle();
    expect(session.ids()).toEqual([uid, ...rows.map(({ id }) => id)]);
    // Compares identity, not content: a row that is still the same object needs no redrawing.
    // `slice(1)` leaves out the new row, so index 0 here is the row that was first before.
    expect(
      session
        .getMail()
        .data.results.slice(1)
        .every((row, index) => row === rows[index]),
    ).toBe(true);
    expect(session.readPage(INBOX)?.results).toBe(session.getMail().data.results);
    expect(await session.countOf(INBOX_REQUEST)).toBe(readings);
    expect(store.getState().mailbox.data[0]?.unseen).toBe(15);
  });

  test('that a filter rejects joins only the unfiltered list', async () => {
    await session.open(INBOX, ['starred'], '?flagged=true');
    await session.connect();
    const shown = session.ids();
    const { uid } = await session.deliver();
    await session.settle();
    expect(session.ids()).toEqual(shown);
    // The rows on screen are the starred ones, and the new message has no star. The cached list
    // without a filter must have it in first place, ready for when the user removes the filter.
    expect(session.readPage(INBOX)?.results[0]?.id).toBe(uid);
  });

  test('for another folder waits there until it is opened', async () => {
    await session.connect();
    const shown = session.getMail().data;
    await session.deliver({ folder: 'alice-travel' });
    await session.settle();
    expect(session.getMail().data).toBe(shown);
    // The folder is only marked as stale, and the list on screen stays the very same object.
    expect(session.getMail().staleMailboxIds).toEqual(['alice-travel']);
  });

  test('makes a list for one address load again, because only the service can judge it', async () => {
    store.dispatch(aliasActions.setSelected({ id: 'ad_alice_news' } as AliasRecord));
    await session.open(INBOX, 'all', '?address=ad_alice_news');
    await session.connect();
    const shown = session.ids();
    const readings = await session.countOf(`${INBOX_REQUEST}?address=ad_alice_news`);
    await session.deliver();
    // The rows are expected to stay as they are, so comparing them alone would also pass if
    // nothing had been read. The additional request has to be seen first.
    await eventually(async () =>
      expect(await session.countOf(`${INBOX_REQUEST}?address=ad_alice_news`)).toBe(readings + 1),
    );
    await session.settle();
    expect(session.ids()).toEqual(shown);
  });

  test('changes the number of its thread’s messages in all folders, as a deleted one does', async () => {
    // Puts a second list with a row of the same thread into the cache, so that the sizes in two
    // folders can be compared.
    await store.dispatch(getMailboxMessagesPage.initiate({ mailbox: 'alice-sent', params: '' }, ASK_SERVICE));
    await session.connect();
    const getSizes = () => [
      session.findRow(93)?.threadSize,
      session.readPage('alice-sent')?.results.find(({ thread }) => thread === 't_alice_71')?.threadSize,
    ];
    expect(getSizes()).toEqual([3, 3]);
    const { uid } = await session.deliver({ folder: 'alice-sent', thread: 't_alice_71' });
    await eventually(() => expect(getSizes()).toEqual([4, 4]));
    await store.dispatch(deleteMessage.initiate({ mailbox: 'alice-sent', message: uid }));
    await eventually(() => expect(session.findRow(93)?.threadSize).toBe(3));
    // No list has this one.
    await store.dispatch(deleteMessage.initiate({ mailbox: INBOX, message: 71 }));
    // The size goes from 3 to 4 with the delivery and then to 3 and 2 with the deletions. The last
    // deleted message is in no list, so its removal can't be noticed by looking for its row.
    await eventually(() => expect(session.findRow(93)?.threadSize).toBe(2));
  });

  test('appears in its thread while that is open', async () => {
    // The subscription stands for the open reader: it keeps the thread's cache entry in use until
    // `unsubscribe`. The `select` below only looks at the entry and would not keep it.
    const subscription = store.dispatch(getThreads.initiate({ threadId: 't_alice_71' }));
    const before = (await subscription).data?.results.length ?? 0;
    await session.connect();
    await session.deliver({ thread: 't_alice_71' });
    const read = () => getThreads.select({ threadId: 't_alice_71' })(store.getState()).data?.results;
    await eventually(() => expect(read()).toHaveLength(before + 1));
    subscription.unsubscribe();
  });
});

// Many tests here dispatch the endpoints directly and not through `getMailChanges`, which is how a
// user's own move is made further down. That lets one store play the part of the other device too.
describe('a change on another device', () => {
  test.each([
    ['message.created', { subject: 7 }],
    ['message.created', null],
    ['message.moved', { messages: [{ sourceMailbox: INBOX }] }],
    ['message.deleted', 'x'],
    ['message.updated', { messages: [] }],
    ['thread.deleted', {}],
    ['thread.seen', { threadId: 't_alice_71' }],
  ])('is loaded from the service when the event %s with %j can’t be read', async (name, payload) => {
    await session.connect();
    // Connecting may cause readings of its own. They must be over before the count is taken, or
    // one of them would pass for the response to the damaged event.
    await session.settle();
    const readings = await session.countOf(INBOX_REQUEST);
    await service.dev('POST', '/events', { userId: 'u_alice', name, payload });
    await eventually(async () => expect(await session.countOf(INBOX_REQUEST)).toBeGreaterThan(readings));
  });

  test('removes a moved message, and leaves the rest of its thread', async () => {
    await session.connect();
    // Row 93 stands for the thread, and message 71 normally has no row of its own, so the fallback
    // supplies the thread's id. After the move 93 is gone and 71 has to take its place.
    expect(session.findRow(93)?.thread).toBe(session.findRow(71)?.thread ?? 't_alice_71');
    const batch = [{ mailbox: INBOX, uid: 93, sourceMailbox: INBOX }];
    await store.dispatch(moveMessage.initiate({ destination: 'alice-travel', batch }));
    await eventually(() =>
      expect([session.findRow(93), session.findRow(71)?.thread]).toEqual([undefined, 't_alice_71']),
    );
  });

  test('shows the previous answer in Sent when the last one has left it', async () => {
    await session.open('alice-sent');
    await session.connect();
    expect(session.findRow(207)).toBeDefined();
    // The row is gone before the service says so, as after a swipe.
    store.dispatch(messageActions.optimisticRemoveMessages({ messageIds: [207] }));
    const batch = [{ mailbox: 'alice-sent', uid: 207, sourceMailbox: 'alice-sent' }];
    await store.dispatch(moveMessage.initiate({ destination: 'alice-trash', batch }));
    // Row 207 was removed before the event came, so the list no longer has a row that tells which
    // thread lost its latest answer. The earlier answer, 206, must appear nevertheless.
    await eventually(() => expect(session.findRow(206)).toBeDefined());
  });

  test('shows mail that was moved to this folder at its place', async () => {
    await session.connect();
    const threads = ['t_alice_504'];
    await store.dispatch(moveMessage.initiate({ destination: INBOX, threads }));
    await eventually(() =>
      expect(session.getMail().data.results.some(({ thread }) => thread === threads[0])).toBe(true),
    );
    const dates = session.getMail().data.results.map(({ idate }) => idate);
    // `sort` changes an array in place. Without the copy, the dates would be compared with
    // themselves and the check would pass in any order.
    expect(dates).toEqual([...dates].sort().reverse());
  });

  test('leaves the list without an end when more old mail was moved there than fits on a page', async () => {
    await session.open('alice-travel');
    await session.deliver({ folder: 'alice-later', count: 40, date: '2019-01-01T08:00:00.000Z' });
    await session.connect();
    // This is one page of the folder, not all of it: fewer than the 40 delivered threads are
    // moved, as the total of 35 afterwards shows.
    const { body } = await (await service.signedIn('alice')).get('/v1/mailboxes/alice-later/messages');
    const threads = body.results.map(({ thread }: { thread: string }) => thread);
    await store.dispatch(moveMessage.initiate({ destination: 'alice-travel', threads }));
    await eventually(() => expect(session.getMail().data).toMatchObject({ total: 35, nextCursor: /./ }));
  });

  test('also changes the unfiltered list behind a filtered one', async () => {
    await session.open(INBOX, ['read'], '?seen=true');
    await session.connect();
    await store.dispatch(moveMessage.initiate({ destination: INBOX, threads: ['t_alice_504'] }));
    const batch = [{ mailbox: INBOX, uid: 93, sourceMailbox: INBOX }];
    await store.dispatch(moveMessage.initiate({ destination: 'alice-travel', batch }));
    // Looks at the cached list without a filter, while the screen shows the one for `?seen=true`.
    // The moved thread must turn up there with message 504, and the row of the other thread must
    // change from 93 to 71.
    const getThreadRow = (thread: string) =>
      session.readPage(INBOX)?.results.find((row) => row.thread === thread)?.id;
    await eventually(() => expect(getThreadRow('t_alice_504')).toBe(504));
    await eventually(() => expect(getThreadRow('t_alice_71')).toBe(71));
  });

  test('shows moved mail in a cached folder, also for the next visit', async () => {
    const travel = { mailbox: 'alice-travel', params: '' };
    // `refreshCachedFolder` reads a folder only if a list of it is cached, so one has to be there
    // before the move.
    await store.dispatch(getMailboxMessagesPage.initiate(travel, ASK_SERVICE));
    await session.connect();
    await store.dispatch(moveMessage.initiate({ destination: 'alice-travel', threads: ['t_alice_94'] }));
    await eventually(() => expect(session.readPage('alice-travel')?.results[0]?.thread).toBe('t_alice_94'));
    // Although its cached list is up to date, the folder stays marked as stale.
    expect(session.getMail().staleMailboxIds).toEqual(['alice-travel']);
  });

  test('removes deleted messages and threads', async () => {
    await session.connect();
    await store.dispatch(deleteMessage.initiate({ mailbox: INBOX, message: 94 }));
    await store.dispatch(deleteThreads.initiate({ mailbox: INBOX, threads: ['t_alice_92'] }));
    await eventually(() =>
      expect([session.findRow(94), session.findRow(92)]).toEqual([undefined, undefined]),
    );
    await session.settle();
    // The list on screen and the cached one are kept in different parts of the store. A deletion
    // that reached only one of them would bring the rows back later.
    expect(session.readPage(INBOX)).toEqual(session.getMail().data);
    expect(session.getMail().data.total).toBe(89);
  });

  test('changes read marks in the list, and the rows that a filter shows', async () => {
    await session.open(INBOX, ['unread'], '?seen=false');
    await session.connect();
    expect(session.findRow(94)).toBeDefined();
    const send = (seen: boolean) =>
      store.dispatch(updateMessages.initiate({ threads: ['t_alice_94'], seen }));
    await send(true);
    await eventually(() => expect(session.findRow(94)).toBeUndefined());
    // Being read removes the row only from the list of unread mail. In the cached list without a
    // filter it stays and gets the new mark.
    expect(session.readPage(INBOX)?.results.find(({ id }) => id === 94)?.seen).toBe(true);
    await send(false);
    await eventually(() => expect(session.findRow(94)?.seen).toBe(false));
  });

  test('lets the newest message that passes the filter stand for its thread', async () => {
    const thread = 't_alice_71';
    const mark = (uid: number, seen: boolean) =>
      store.dispatch(updateMessages.initiate({ messages: [{ thread, mailbox: INBOX, uid }], seen }));
    // Prepares a thread whose newer message is read and whose older one is not, so the filtered
    // list starts with 71. With both unread the row becomes 93, and with 93 read again it goes
    // back to 71.
    await mark(71, false);
    await mark(93, true);
    await session.open(INBOX, ['unread'], '?seen=false');
    await session.connect();
    await session.settle();
    const getListed = () => session.getMail().data.results.filter((row) => row.thread === thread);
    expect(getListed()).toMatchObject([{ id: 71 }]);
    await store.dispatch(updateMessages.initiate({ threads: [thread], seen: false }));
    await eventually(() => expect(getListed()).toMatchObject([{ id: 93 }]));
    await mark(93, true);
    await eventually(() => expect(getListed()).toMatchObject([{ id: 71 }]));
  });

  test('leaves a thread under "Unread" until its next unread message stands for it, also further down', async () => {
    const thread = 't_long';
    // The order of deliveries matters: the old message lies behind 40 newer ones, and the last
    // delivery puts the thread at the top. Once that one is read, the next unread message of the
    // thread belongs far down.
    const old = await session.deliver({ thread, date: '2019-01-01T08:00:00.000Z' });
    await session.deliver({ count: 40 });
    const { uid } = await session.deliver({ thread });
    await session.open(INBOX, ['unread'], '?seen=false');
    // Loads the next page as well, so that the place of the old message is within the loaded part
    // of the list.
    const params = `?seen=false&cursor=${session.getMail().data.nextCursor}`;
    await store.dispatch(refreshMessages.initiate({ mailbox: INBOX, params, isCursorPagination: true }));
    await session.connect();
    await session.settle();
    // Holds back one answer with unread mail for 300 ms. This widens the time in which the thread
    // could be missing between its old row and its new one.
    await service.dev('POST', '/rules', { method: 'GET', path: 'seen=false', times: 1, delayMs: 300 });
    // The mock records what each poll of `eventually` saw. The last check can therefore tell that
    // the thread was never found missing, and not just that it is there at the end.
    const isListed = vi.fn(() => session.getMail().data.results.some((row) => row.thread === thread));
    const messages = [{ thread, mailbox: INBOX, uid }];
    await store.dispatch(updateMessages.initiate({ messages, seen: true }));
    await eventually(() => expect([isListed(), session.findRow(old.uid)?.seen]).toEqual([true, false]));
    expect(isListed).not.toHaveReturnedWith(false);
  });

  test('stars a thread, and removes the star only when none of its messages has one', async () => {
    await session.connect();
    const star = (uid: number, flagged: boolean) =>
      store.dispatch(
        updateMessages.initiate({ messages: [{ thread: 't_alice_71', mailbox: INBOX, uid }], flagged }),
      );
    await star(71, true);
    await eventually(() => expect(session.findRow(93)?.flagged).toBe(true));
    await star(93, true);
    await star(71, false);
    // Nothing should change here, so there is no result to wait for. Message 93 still has its star
    // after 71 has lost its own; a check without waiting could pass before the event has arrived.
    await session.settle();
    expect(session.findRow(93)?.flagged).toBe(true);
    await star(93, false);
    await eventually(() => expect(session.findRow(93)?.flagged).toBe(false));
  });

  test('removes the star of a draft without requesting a thread', async () => {
    await session.connect();
    await session.open('alice-drafts');
    const { thread, id } = session.getMail().data.results.find((row) => row.id === 304)!;
    const readings = await session.countOf('GET /v1/mailboxes/alice-drafts/messages');
    const messages = [{ thread: thread!, mailbox: 'alice-drafts', uid: id }];
    // The star is set by naming the message and removed by naming the thread, so both forms of the
    // request are covered.
    await store.dispatch(updateMessages.initiate({ messages, flagged: true }));
    await eventually(() => expect(session.findRow(id)?.flagged).toBe(true));
    await store.dispatch(updateMessages.initiate({ threads: [thread!], flagged: false }));
    await eventually(() => expect(session.findRow(id)?.flagged).toBe(false));
    // A count of 0 taken at once would prove little, since a request might still follow. Only
    // after things have settled do the counts say that none was needed.
    await session.settle();
    expect(await session.countOf(`GET /v1/threads/${thread}/meta`)).toBe(0);
    expect(await session.countOf('GET /v1/mailboxes/alice-drafts/messages')).toBe(readings);
  });
});

test('the events for a whole page lead to one request for the folders and none for the list', async () => {
  await session.connect();
  await session.settle();
  const folders = await session.countOf(FOLDERS_REQUEST);
  const lists = await session.countOf(INBOX_REQUEST);
  const rows = session.getMail().data.results;
  // A separate sign-in sends the change, so this store hears of it only through the events.
  const elsewhere = await service.signedIn('alice');
  const threads = rows.map(({ thread }) => thread);
  // The service sends an event for each.
  await elsewhere.send('PATCH', '/v1/mailboxes/messages', { body: { threads, seen: true } });
  await eventually(async () => expect(await session.countOf(FOLDERS_REQUEST)).toBeGreaterThan(folders));
  // The wait above ends with the first new request for the folders. The exact number then shows
  // that the many events have not each caused one.
  expect(await session.countOf(FOLDERS_REQUEST)).toBe(folders + 1);
  expect(await session.countOf(INBOX_REQUEST)).toBe(lists);
  for (const [index, row] of session.getMail().data.results.entries()) {
    // Rows that were read before must remain the same objects, since nothing about them has
    // changed. The comparison by index also requires the order to be the same.
    if (rows[index]?.seen) expect(row).toBe(rows[index]);
    else expect(row.seen).toBe(true);
  }
});

test('when the profile changes, the user is told and the profile is loaded', async () => {
  await session.connect();
  await service.dev('POST', '/events', { userId: 'u_alice', name: 'profile.changed' });
  await eventually(() => expect(store.getState().user.data?.name).toBe('Alice Hart'));
  expect(session.notify).toHaveBeenCalledExactlyOnceWith('Your profile changed');
});

describe('the connection', () => {
  test('is restored after it was lost, and the missed changes are loaded', async () => {
    await store.dispatch(
      getMailboxMessagesPage.initiate({ mailbox: 'alice-travel', params: '' }, ASK_SERVICE),
    );
    await session.connect();
    // Posted before the line is cut, so that the first attempt to reconnect fails. The changes
    // made below then fall into the time without a connection and arrive by no event.
    await service.dev('POST', '/rules', { path: '/socket.io', times: 1, status: 503 });
    await service.dev('POST', '/events', { userId: 'u_alice', name: 'disconnect' });
    await eventually(() => expect(getSocketInstance()?.connected).toBe(false));
    const elsewhere = await service.signedIn('alice');
    await elsewhere.send('PATCH', '/v1/users/profile', { body: { name: 'Alice Winter' } });
    const { uid } = await session.deliver();
    await eventually(() => expect(session.ids()[0]).toBe(uid));
    // Of the cached folders, only the one on screen is read again at once; the other is marked and
    // waits for its next visit.
    expect(session.getMail().staleMailboxIds).toEqual(['alice-travel']);
    await eventually(() => expect(store.getState().user.data?.name).toBe('Alice Winter'));
  });

  // The first path is the list and the second the folders. The `$` keeps the second pattern from
  // matching the lists, whose paths begin in the same way.
  test.each(['/v1/mailboxes/alice-inbox/messages', '/v1/mailboxes$'])(
    'leaves nothing out of date if a request for %s fails after it was restored',
    async (path) => {
      await session.connect();
      await session.settle();
      const { unseen } = store.getState().mailbox.data[0]!;
      await service.dev('POST', '/rules', { path: '/socket.io', times: 1, status: 503 });
      await service.dev('POST', '/events', { userId: 'u_alice', name: 'disconnect' });
      await eventually(() => expect(getSocketInstance()?.connected).toBe(false));
      await service.dev('POST', '/rules', { method: 'GET', path, times: 1, status: 503 });
      await store.dispatch(deleteMessage.initiate({ mailbox: INBOX, message: 83 }));
      const { uid } = await session.deliver();

      // Waits until the rule has really struck. The check for `/v1` leaves out the refused
      // connection, which also has status 503.
      const hasFailed = async () =>
        (await service.dev('GET', '/requests')).body.some(
          ({ status, path }: { status: number; path: string }) => status === 503 && path.startsWith('/v1'),
        );
      await eventually(async () => expect(await hasFailed()).toBe(true));
      // All three missed changes must show together: the new message on top, 83 gone, and one more
      // unread message than before. The deletion of 83 does not lower that number.
      const isRight = () =>
        expect([session.ids()[0], session.findRow(83), store.getState().mailbox.data[0]?.unseen]).toEqual([
          uid,
          undefined,
          unseen + 1,
        ]);
      // Makes sure that the failed request has left something out of date. Otherwise the wait
      // below could succeed without any repeated reading.
      expect(isRight).toThrow();
      await eventually(isRight);
    },
  );

  test('shows missed mail although the first answer with the list never ends', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    vi.spyOn(console, 'error').mockImplementation(() => {});
    await session.connect();
    await session.settle();
    await service.dev('POST', '/rules', { path: '/socket.io', times: 1, status: 503 });
    await service.dev('POST', '/events', { userId: 'u_alice', name: 'disconnect' });
    await eventually(() => expect(getSocketInstance()?.connected).toBe(false));
    const path = '/v1/mailboxes/alice-inbox/messages';
    // The rule applies once, so the first answer with the list stays open and a repeated request
    // gets a normal one.
    await service.dev('POST', '/rules', { path, times: 1, after: true, open: true });
    const { uid } = await session.deliver();
    hurryClock();
    await eventually(() => expect(session.ids()[0]).toBe(uid));
  });

  test('that comes late after the start loads the profile, which may have changed since', async () => {
    const log = vi.spyOn(console, 'warn').mockImplementation(() => {});
    await service.dev('POST', '/rules', { path: '/socket.io', status: 503 });
    session.openSocket();
    await eventually(() => expect(log).toHaveBeenCalled());
    // Only the date is faked, 5 s ahead, while timers and the network go on in real time. It is
    // moved after the first failed attempt, so the connection made next counts as a late one.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 5000 });
    onTestFinished(() => void vi.useRealTimers());
    await service.dev('DELETE', '/rules');
    await eventually(() => expect(store.getState().user.data?.name).toBe('Alice Hart'));
    log.mockRestore();
  });

  test('is tried again after the request for its token has failed', async () => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => {});
    store.dispatch(userActions.dropAccountBearer('u_alice'));
    await service.dev('POST', '/rules', { path: '/v1/auth/ws/token', times: 1, status: 500 });
    session.openSocket();
    // Two requests: the one that the rule refuses, and its repetition.
    await eventually(async () => expect(await session.countOf('GET /v1/auth/ws/token')).toBe(2));
    log.mockRestore();
  });

  test('begins although the first answer with its token never ends', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    await service.dev('POST', '/rules', { path: '/v1/auth/ws/token', times: 1, after: true, open: true });
    // Hurried before the socket is opened, because the wait for the token begins with that.
    hurryClock();
    session.openSocket();
    await eventually(() => expect(getSocketInstance()?.connected).toBe(true));
  });

  describe('whose line has gone dead', () => {
    // The line is silenced before the delivery, so no event tells of the message. It can reach the
    // list only if the application notices by itself that the line is dead.
    const goDead = async () => {
      await session.connect();
      await session.settle();
      await service.dev('POST', '/events', { userId: 'u_alice', name: 'silence' });
      return session.deliver();
    };

    test('is restored as soon as the network has changed', async () => {
      const { uid } = await goDead();
      // The socket keeps its real clock, by which it waits 45 s for a sign of life.
      hurryClock();
      network.report(true);
      await eventually(() => expect(session.ids()[0]).toBe(uid));
    });

    test('is restored when nothing tells that', async () => {
      // Hurried before the connection is made, unlike in the test above, so that timers started
      // while connecting run fast too. No change of the network is reported here.
      hurryClock();
      const { uid } = await goDead();
      await eventually(() => expect(session.ids()[0]).toBe(uid));
    });
  });

  test('stays when the network has changed and the line is alive', async () => {
    await session.connect();
    // Socket.IO gives each new connection another id. The same id at the end shows that the line
    // was kept and not quietly replaced, and the delivery in between that it still works.
    const { id } = getSocketInstance()!;
    hurryClock();
    network.report(true);
    const { uid } = await session.deliver();
    await eventually(() => expect(session.ids()[0]).toBe(uid));
    expect(getSocketInstance()?.id).toBe(id);
  });

  test('is tried again at once when the network returns', async () => {
    const log = vi.spyOn(console, 'warn').mockImplementation(() => {});
    // The service doesn't accept this token, so the connection fails although the request for the
    // token succeeds.
    const rule = { path: '/v1/auth/ws/token', status: 200, body: { token: 'unknown' } };
    await service.dev('POST', '/rules', rule);
    // The pause never ends: nothing but the network can make it try again.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    onTestFinished(() => void vi.useRealTimers());
    session.openSocket();
    await expect.poll(() => log).toHaveBeenCalledOnce();
    await service.dev('DELETE', '/rules');
    // The obstacle is gone, but the next attempt waits for a timer that never fires. The socket
    // must still be closed here, or the report about the network would prove nothing.
    expect(getSocketInstance()?.connected).toBe(false);
    network.report(false);
    network.report(true);
    // `setImmediate` is not among the faked timers, so this loop lets the network go on; a pause
    // with `setTimeout` would never end.
    while (!getSocketInstance()?.connected) await new Promise(setImmediate);
    log.mockRestore();
  });

  test('is replaced by regular requests when the network blocks it', async () => {
    const log = vi.spyOn(console, 'warn').mockImplementation(() => {});
    // Without `times` the rule refuses every attempt, so the message can't be announced by an
    // event.
    await service.dev('POST', '/rules', { path: '/socket.io', status: 503 });
    session.openSocket();
    await eventually(() => expect(log).toHaveBeenCalled());
    const { uid } = await session.deliver();
    // Moves only the date, by a minute, so that the next regular request is due without a real
    // wait.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 });
    onTestFinished(() => void vi.useRealTimers());
    await eventually(() => expect(session.ids()[0]).toBe(uid));
    log.mockRestore();
  });

  test('is missing while the user moves a message: its new folder shows it all the same', async () => {
    const later = store.getState().mailbox.data.find(({ id }) => id === 'alice-later')!;
    await service.dev('POST', '/rules', { path: '/socket.io', status: 503 });
    session.openSocket();
    const change = getMailChanges(store as unknown as StoreAccess).move([session.findRow(94)!], {
      to: later,
    });
    // The folder is opened between the user's move and its sending, when the service doesn't have
    // the message there yet. After the confirmation the list must show it, with no event to say
    // so.
    await session.open(later.id);
    await change.send();
    await eventually(() => expect(session.ids()).toEqual([94]));
  });

  test('exists once at a time, and stays closed once it is closed', async () => {
    session.openSocket();
    await session.connect();
    expect((await service.dev('GET', '/state?user=u_alice')).body.sockets).toBe(1);
    // The connection is forgotten before it is closed, so `getSocketInstance` returns null at
    // once. The service notices the closing a little later, hence the wait for its count.
    disposeMailboxesSocket();
    expect(getSocketInstance()).toBeNull();
    await eventually(async () =>
      expect((await service.dev('GET', '/state?user=u_alice')).body.sockets).toBe(0),
    );
    const rows = session.ids();
    await session.deliver();
    expect(session.ids()).toEqual(rows);
  });
});
