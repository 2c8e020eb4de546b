/*
 * Runs the mail store against a local service and checks that an answer read before a change can't
 * undo that change when it arrives late. Typically a test holds one answer back, changes the mail
 * by a user's action or a delivery, lets the answer go and then looks at the rows. Other tests
 * cover lost connections, rows loaded by scrolling, cached pages and the stars of a thread. The
 * service is shared by the whole file, while `session` and `store` are replaced before each test,
 * so the fixed ids and totals need every session to start from the same mail.
 */
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';

/**
 * Hoisted code runs before the static imports are evaluated, so the service is already up when the
 * store's modules load. That is also why the helper is imported dynamically here.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { switchActiveAccount } from '@/accounts/resets';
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
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { readListAgain } from '@/mail/lists/followFolders';
import { messageApi } from '@/mail/lists/messageApi';
import type { StoreAccess } from '@/store/state';
import { disposeMailboxesSocket } from '.';

const { getMessages, getMailboxMessagesPage, refreshMessages, getThreads } = messageApi.endpoints;
const { deleteMessage, moveMessage, updateMessages } = messageApi.endpoints;

let session: MailSession;
let store: MailSession['store'];
// `holdAnswer` waits for exactly one more request than before, so requests set off by connecting
// have to be over when a test begins.
beforeEach(async () => {
  session = await startMailSession(service);
  store = session.store;
  await session.connect();
  await session.settle();
});
// Some tests close the socket themselves, so disposing has to bear being called twice.
afterEach(disposeMailboxesSocket);
afterAll(() => service.close());

/** The service has answered, and the answer does not arrive before it is let go. */
async function holdAnswer(read: () => Promise<unknown>, request = INBOX_REQUEST) {
  // Counted before the reading starts, as the wait below compares with this number.
  const before = await session.countOf(request);
  const [method, path] = request.split(' ');
  // The rule has to exist before `read` is called. With `times: 1` it catches one request, so
  // later readings of the same path get their answers while this one is held.
  const { body } = await service.dev('POST', '/rules', { method, path, times: 1, hold: true, after: true });
  // Not awaited here: the reading can't end before the rule is deleted, and the test would hang.
  const reading = read();
  // Once the request has been counted, the caller may change the mail, and the held answer is the
  // older one.
  await eventually(async () => expect(await session.countOf(request)).toBe(before + 1));
  return async () => {
    // Deleting the rule lets the answer go. The wait for `reading` then gives the store time to
    // take it in before the test looks at the rows.
    await service.dev('DELETE', `/rules/${body.id}`);
    await reading;
  };
}

/**
 * This reading and `refresh` use different endpoints, so the tests cover both ways into the list.
 * Either has to reach the service: an answer from a cache would leave `holdAnswer` waiting for a
 * request that isn't sent.
 */
const readQuietly = () =>
  store.dispatch(getMessages.initiate({ mailbox: INBOX, params: '', isValidating: false }, ASK_SERVICE));
const refresh = () => store.dispatch(refreshMessages.initiate({ mailbox: INBOX, params: '' }));

test('an older answer does not remove a message that has arrived since', async () => {
  const release = await holdAnswer(readQuietly);
  const { uid } = await session.deliver();
  await eventually(() => expect(session.ids()[0]).toBe(uid));
  await release();
  // The held answer begins with 95. Taken as it is, it would drop the delivered message from the
  // top.
  await eventually(() => expect(session.ids().slice(0, 2)).toEqual([uid, 95]));
});

test('an older answer does not bring back a message that was deleted since', async () => {
  const release = await holdAnswer(refresh);
  await store.dispatch(deleteMessage.initiate({ mailbox: INBOX, message: 94 }));
  await eventually(() => expect(session.findRow(94)).toBeUndefined());
  await release();
  await eventually(() => expect(session.ids().slice(0, 2)).toEqual([95, 93]));
  // The inbox starts with 91 messages, which the held answer still reports. After one deletion the
  // total has to stay at 90.
  expect(session.getMail().data.total).toBe(90);
});

test('an older answer never shows a message that the user has moved since, not even for a moment', async () => {
  const release = await holdAnswer(refresh);
  const trash = store.getState().mailbox.data.find(({ id }) => id === 'alice-trash')!;
  const change = getMailChanges(store as unknown as StoreAccess).move([session.findRow(94)!], { to: trash });
  // The move is complete before the older answer is let go, so that answer is the only thing that
  // could bring 94 back.
  expect(await change.send()).toBe(true);
  await release();
  // Checked at once and not with `eventually`, which would let a row pass that reappears briefly
  // and is then corrected.
  expect(session.ids().slice(0, 2)).toEqual([95, 93]);
});

test('an older answer takes no star away that the user has set since, even without a connection', async () => {
  // Without the socket no event can put the star right afterwards; the change made on the device
  // has to hold against the answer by itself.
  disposeMailboxesSocket();
  const release = await holdAnswer(refresh);
  await getMailChanges(store as unknown as StoreAccess).setFlagged([session.findRow(94)!], true);
  await release();
  expect(session.findRow(94)?.flagged).toBe(true);
});

test('an answer from before a lost connection does not bring back messages that were deleted during it', async () => {
  const release = await holdAnswer(readQuietly);
  // Closed before the deletion, so that its event is missed. The held answer from before the gap
  // arrives only after the new connection has been opened.
  disposeMailboxesSocket();
  await store.dispatch(deleteMessage.initiate({ mailbox: INBOX, message: 94 }));
  session.openSocket();
  await eventually(() => expect(session.findRow(94)).toBeUndefined());
  await release();
  await eventually(() => expect(session.ids().slice(0, 2)).toEqual([95, 93]));
});

test('a list that was requested before a switch of accounts doesn’t show when the account returns', async () => {
  const release = await holdAnswer(refresh);
  store.dispatch(userActions.registerAuthSession({ userId: 'u_bob', accessToken: 'legacy-u_bob' }));
  switchActiveAccount(store.dispatch, 'u_bob');
  // Deleted through a separate sign-in while the other account is active, so this store isn't told
  // by an action of its own. The answer requested before the switch still contains 94.
  await (await service.signedIn('alice')).send('DELETE', `/v1/mailboxes/${INBOX}/messages/94`);
  switchActiveAccount(store.dispatch, 'u_alice');
  await store.dispatch(mailboxApi.endpoints.getMailboxes.initiate({ mailbox: '' }, ASK_SERVICE));
  await session.open(INBOX);
  await release();
  expect(session.ids().slice(0, 2)).toEqual([95, 93]);
});

test('a cached folder shows what moved there while it was being read', async () => {
  const travel = { mailbox: 'alice-travel', params: '' };
  const read = () => store.dispatch(getMailboxMessagesPage.initiate(travel, ASK_SERVICE));
  // The first reading fills the cached page. The second is held, and its answer doesn't contain
  // the thread that is moved in the meantime.
  await read();
  const release = await holdAnswer(read, 'GET /v1/mailboxes/alice-travel/messages');
  await store.dispatch(moveMessage.initiate({ destination: travel.mailbox, threads: ['t_alice_94'] }));
  await session.settle();
  await release();
  await eventually(() => expect(session.readPage(travel.mailbox)?.results[0]?.thread).toBe('t_alice_94'));
});

test('an older answer does not reset a counter that has changed since', async () => {
  const getUnseen = () => store.getState().mailbox.data[0]?.unseen;
  const before = getUnseen()!;
  const read = () =>
    store.dispatch(mailboxApi.endpoints.getMailboxes.initiate({ mailbox: INBOX }, ASK_SERVICE));
  const release = await holdAnswer(read, FOLDERS_REQUEST);
  await session.deliver();
  // The delivery has to raise the counter before the release; otherwise the older answer would
  // have nothing to reset.
  await eventually(() => expect(getUnseen()).toBe(before + 1));
  await release();
  expect(getUnseen()).toBe(before + 1);
});

test('a list whose counter changed while it was being read is read again', async () => {
  disposeMailboxesSocket();
  const release = await holdAnswer(async () => readListAgain(store, INBOX));
  const { uid } = await session.deliver();
  // Asked while the first reading is still held. With the socket closed, only a further reading
  // can show the delivered message, so this call must not be lost.
  readListAgain(store, INBOX);
  await release();
  await eventually(() => expect(session.ids()[0]).toBe(uid));
});

test('a thread loses its star with its last starred message, even if an older answer arrives later', async () => {
  const thread = 't_alice_58';
  const setStar = (uid: number, flagged: boolean) =>
    store.dispatch(updateMessages.initiate({ messages: [{ thread, mailbox: INBOX, uid }], flagged }));
  await setStar(58, true);
  await setStar(64, true);
  await session.settle();
  expect(session.findRow(88)?.flagged).toBe(true);
  // This answer is made while 58 still has its star, so it calls the thread starred. It arrives
  // after 58 has lost its star too, and must not bring the star back to row 88, which stands for
  // the thread in the list.
  const release = await holdAnswer(() => setStar(64, false), `GET /v1/threads/${thread}/meta`);
  await setStar(58, false);
  await session.settle();
  await release();
  await eventually(() => expect(session.findRow(88)?.flagged).toBe(false));
});

/**
 * Takes the cursor from the list at the time of the call, so the page loaded is the one after the
 * last row. The first call brings the list to 60 rows.
 */
const scrollOn = () => {
  const params = `?cursor=${session.getMail().data.nextCursor}`;
  return store.dispatch(refreshMessages.initiate({ mailbox: INBOX, params, isCursorPagination: true }));
};

test('after a lost connection the list is up to date as far as it was scrolled', async () => {
  await scrollOn();
  const before = session.ids();
  disposeMailboxesSocket();
  await store.dispatch(deleteMessage.initiate({ mailbox: INBOX, message: before[45]! }));
  session.openSocket();
  // Of the 60 rows, number 45 counted from zero is gone. The 59 others are compared, because a row
  // that moves up to fill the last place wasn't in `before`.
  await eventually(() => expect(session.ids().slice(0, 59)).toEqual(before.toSpliced(45, 1)));
});

test('after a lost connection no older message is missing that has come between the rows', async () => {
  const rows = session.getMail().data.results;
  disposeMailboxesSocket();
  // One place is in the middle of the list, the other at its end. Messages dated one second after
  // a neighbour belong just above it, where a look at the newest rows alone wouldn't find them.
  for (const neighbour of [rows[20]!, rows.at(-1)!]) {
    const date = new Date(Date.parse(neighbour.idate) + 1000).toISOString();
    await session.deliver({ count: 5, date });
  }
  session.openSocket();
  // 91 messages and two deliveries of five make 101.
  await eventually(() => expect(session.getMail().data.total).toBe(101));
  const { body } = await (await service.signedIn('alice')).get('/v1/mailboxes/alice-inbox/messages');
  expect(session.ids()).toEqual(body.results.map(({ id }: { id: number }) => id));
});

test('rows that were loaded by scrolling stay below new mail that fills more than a page', async () => {
  await scrollOn();
  const before = session.ids();
  await session.deliver({ count: 70 });
  // The new messages take places 0 to 69, and the 60 rows from before follow at 70 to 129 in their
  // old order.
  await eventually(() => expect(session.ids().slice(70, 130)).toEqual(before));
});

test('a list that is opened again has all rows that were loaded by scrolling, and can load more', async () => {
  await scrollOn();
  const { results, nextCursor } = session.getMail().data;
  expect(results).toHaveLength(60);
  // The cursor has to match the rows: an older one would load rows again that are already there.
  expect(session.readPage(INBOX)).toMatchObject({ results, nextCursor });
});

test('the next start shows the list as the last event left it', async () => {
  await store.dispatch(deleteMessage.initiate({ mailbox: INBOX, message: 94 }));
  await session.settle();
  const [page] = folderColdStartCache.getPages('u_alice');
  expect(page?.data.results.map(({ id }) => id)).toEqual(session.ids());
  // The comparison above would also pass if both lists still held the deleted message.
  expect(session.ids()).not.toContain(94);
});

test('a star taken off one message leaves the others of its thread as they are', async () => {
  const threadId = 't_alice_58';
  // The subscription keeps the thread in the request cache until the end of the test, where
  // `select` reads it without a new request.
  const subscription = store.dispatch(getThreads.initiate({ threadId }));
  await subscription;
  const change = (uid: number, flags: { seen?: boolean; flagged?: boolean }) =>
    store.dispatch(
      updateMessages.initiate({ messages: [{ thread: threadId, mailbox: INBOX, uid }], ...flags }),
    );
  await change(58, { flagged: true });
  await change(64, { flagged: true });
  await session.settle();
  await change(64, { flagged: false });
  await session.settle();
  const { data } = getThreads.select({ threadId })(store.getState());
  // 88 is the only unread message.
  expect(data?.results.filter(({ flagged }) => flagged).map(({ id }) => id)).toEqual([58]);
  // The changes name only `flagged`, so the read state of every message has to stay as it was.
  expect(data?.results.filter(({ seen }) => !seen).map(({ id }) => id)).toEqual([88]);
  expect(session.findRow(88)?.flagged).toBe(true);
  subscription.unsubscribe();
});
