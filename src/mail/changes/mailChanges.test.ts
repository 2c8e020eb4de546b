/*
 * Runs mark, star, move and delete changes from the client's store against a local service and
 * compares both ends: what the cached lists, threads and messages show, and what the service
 * holds. Before each test a new session loads one conversation into the shared `session`, `store`
 * and `mail`. Rules posted to the service delay, hold or fail its answers, which puts a test
 * between a wish, its answer and an undo. A held request goes on once its rule is deleted, so
 * whatever depends on it is awaited after that.
 */
import { afterAll, afterEach, beforeEach, describe, expect, test, vi } from 'vitest';

/**
 * Vitest runs this before the static imports below, so the service is up when the modules of the
 * app load. For the same reason the helper is imported dynamically here.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { INBOX, type MailSession, startMailSession } from '@/api/testing/mailSession';
import { logoutActiveAccount } from '@/auth/signOut/logout';
import { messageBodyCache } from '@/mail/bodies/messageBodyCache';
import type { MailboxRecord } from '@/mail/folders/types';
import { messageApi } from '@/mail/lists/messageApi';
import { disposeMailboxesSocket } from '@/mail/live';
import type { MessageRow } from '@/mail/records';
import type { StoreAccess } from '@/store/state';
import { selectHaptics } from '@/ui/hooks/haptics';
import type { UndoToastOptions } from '@/ui/toasts';
import { getMailChanges, type MailChanges } from './mailChanges';
import { sendWithUndo, type UndoOffer } from './undoOffers';

const TRASH = 'alice-trash';
const DINNER = 't_alice_71';
const { getThreads, getMessage } = messageApi.endpoints;

let session: MailSession;
let store: StoreAccess;
let mail: MailChanges;

/**
 * Selects from the current state at each call. A result kept from before a change would still show
 * the old rows.
 */
const getThread = () => getThreads.select({ threadId: DINNER })(store.getState()).data!.results;
const inThread = (id: number) => getThread().find((row) => row.id === id)!;
const getOpenMessage = (id: number) => getMessage.select({ mailbox: INBOX, id })(store.getState()).data!;
const findFolder = (id: string): MailboxRecord =>
  store.getState().mailbox.data.find((folder) => folder.id === id)!;
const getUnseen = (id: string) => findFolder(id).unseen;

/** The stars of these messages at the service. */
async function readStars(messages: readonly (readonly [string, number])[]): Promise<boolean[]> {
  // Asks the service itself over a sign-in of its own, so the stars don't come from the store
  // under test.
  const alice = await service.signedIn('alice');
  const answers = messages.map(([mailbox, id]) => alice.get(`/v1/mailboxes/${mailbox}/messages/${id}`));
  return (await Promise.all(answers)).map(({ body }) => body.flagged);
}
async function uidsIn(mailbox: string): Promise<number[]> {
  const { body } = await service.dev('GET', '/state?user=alice');
  return body.folders.find(({ id }: { id: string }) => id === mailbox).uids;
}
/**
 * Counts the logged requests other than GET. Reads that follow a change don't disturb the number.
 */
const countChanges = async () =>
  (await service.dev('GET', '/requests')).body.filter(({ method }: { method: string }) => method !== 'GET')
    .length;

/** Alice has the conversation open: 71 and 93 from the inbox, with her own 203 between them. */
beforeEach(async () => {
  session = await startMailSession(service);
  store = session.store as unknown as StoreAccess;
  mail = getMailChanges(store);
  // Fills the cache that `getThread` and `getOpenMessage` read. Without these answers their data
  // would be undefined.
  await store.dispatch(getThreads.initiate({ threadId: DINNER }, ASK_SERVICE));
  for (const id of [71, 93]) await store.dispatch(getMessage.initiate({ mailbox: INBOX, id }, ASK_SERVICE));
});
afterAll(() => service.close());

test('a star set in the thread shows on its row, and taken off there leaves every message of it', async () => {
  // Setting a star names the single message, so 203 of the same thread stays without one.
  await mail.setFlagged([inThread(71)], true);
  expect([inThread(71).flagged, inThread(203).flagged, getOpenMessage(71).flagged]).toEqual([
    true,
    false,
    true,
  ]);
  await store.dispatch(messageApi.endpoints.refreshMessages.initiate({ mailbox: INBOX }));
  // The list's row 93 stands for the thread and shows the star of 71, while the open message 93
  // has none itself.
  expect([session.findRow(93)?.flagged, getOpenMessage(93).flagged]).toEqual([true, false]);
  // The row names 93, but the star sits on 71. Taking a star off goes to the whole thread, so 71
  // loses it too.
  expect(await mail.setFlagged([session.findRow(93)!], false)).toBe(true);
  expect([inThread(71).flagged, getOpenMessage(71).flagged, session.findRow(93)?.flagged]).toEqual([
    false,
    false,
    false,
  ]);
  expect(await readStars([[INBOX, 71]])).toEqual([false]);
});

test('the last change wins, in whichever list it was made', async () => {
  // Holds the first request, so the two later wishes meet a lane that is still waiting for its
  // answer.
  const { body } = await service.dev('POST', '/rules', { path: 'mailboxes/messages', times: 1, hold: true });
  const first = mail.setFlagged([inThread(71)], true);
  const second = mail.setFlagged([session.findRow(93)!], false);
  // Another call of `getMailChanges` for this store has to join the same lane. With lanes of its
  // own it would send beside the held request.
  const third = getMailChanges(store).setFlagged([inThread(203)], true);
  expect(getThread().map(({ flagged }) => flagged)).toEqual([false, true, false]);
  await service.dev('DELETE', `/rules/${body.id}`);
  // All three calls share the outcome of one lane. After the first answer 71 is confirmed but 203
  // is wished: the stars of the thread are taken off first, then 203 gets its own, and only then
  // the lane settles.
  expect(await Promise.all([first, second, third])).toEqual([true, true, true]);
  const stars = await readStars([
    [INBOX, 71],
    ['alice-sent', 203],
    [INBOX, 93],
  ]);
  expect(stars).toEqual([false, true, false]);
  expect(session.findRow(93)?.flagged).toBe(true);
});

test('a refusal leaves everything as it was, the stars of single messages as well', async () => {
  await mail.setFlagged([inThread(203)], true);
  await service.dev('POST', '/rules', { path: 'mailboxes/messages', times: 1, status: 503 });
  expect(await mail.setFlagged([session.findRow(93)!], false)).toBe(false);
  // The lane remembers which messages had the star, so after the refusal it returns to 203 alone
  // and not to the whole thread.
  expect(getThread().map(({ flagged }) => flagged)).toEqual([false, true, false]);
  expect(session.findRow(93)?.flagged).toBe(true);
});

test('a mark whose answer was lost stays until the user changes it again', async () => {
  // With `after` the service makes the change and then fails the answer. The client sees a 503 for
  // something that has happened.
  const lost = { path: 'mailboxes/messages', times: 1, after: true, delayMs: 200, status: 503 };
  const row = session.findRow(94)!;
  await service.dev('POST', '/rules', lost);
  // The result is true because the client asks for the message after the lost answer and finds it
  // marked.
  expect(await mail.setSeen([row], true)).toBe(true);
  expect(session.findRow(94)?.seen).toBe(true);

  await service.dev('POST', '/rules', lost);
  // The second wish comes while the first answer is delayed. Once the star turns out to have
  // arrived, the lane still differs from the last wish and sends the removal.
  const wishes = [true, false].map((flagged) => mail.setFlagged([row], flagged));
  expect(await Promise.all(wishes)).toEqual([true, true]);
  expect([await readStars([[INBOX, 94]]), session.findRow(94)?.flagged]).toEqual([[false], false]);

  await mail.setFlagged([row], true);
  await service.dev('POST', '/rules', lost);
  // Takes the row anew from the list. `row` still says that there is no star, and where no cached
  // message of the thread tells otherwise, the removal would seem done already and send nothing.
  expect(await mail.setFlagged([session.findRow(94)!], false)).toBe(true);
  expect(session.findRow(94)?.flagged).toBe(false);
});

test('a message that is read lowers the counter once, and shows as read everywhere', async () => {
  const before = getUnseen(INBOX);
  expect(inThread(93).seen).toBe(false);
  // Both calls name the same message, one from the thread and one from the list. The second finds
  // the lane of the first with the same wish and adds no request.
  await Promise.all([mail.setSeen([inThread(93)], true), mail.setSeen([session.findRow(93)!], true)]);
  // The message is read by now, so the wish equals the confirmed state and the lane ends without a
  // request.
  await mail.setSeen([getOpenMessage(93)], true);
  expect([inThread(93).seen, getOpenMessage(93).seen, session.findRow(93)?.seen]).toEqual([true, true, true]);
  expect(messageBodyCache.get('u_alice', INBOX, 93)?.seen).toBe(true);
  // One request for three calls, and the counter falls by one, not once for each place that shows
  // the message.
  expect([getUnseen(INBOX), await countChanges()]).toEqual([before - 1, 1]);
});

describe('a message of a thread', () => {
  let toast: UndoToastOptions;
  // Both tests share this list and nothing empties it. The single entry expected at the end
  // therefore also shows that the first test reported no failure.
  const failures: string[] = [];
  const send = (message: MessageRow, sends: UndoOffer['sends']) =>
    sendWithUndo(
      store,
      mail.move([message], { to: findFolder(TRASH), isAlone: true }),
      {
        getHaptics: () => selectHaptics(store.getState()),
        offerUndo: (options) => {
          toast = options;
          return { startCountdown: () => {}, withdraw: () => {} };
        },
        showError: (text) => failures.push(text),
        whenUndoEnded: async () => {},
      },
      { title: 'Message moved to Trash', failure: 'Failed to move message to trash', sends },
    );
  const getFolders = () => getThread().map(({ mailbox }) => mailbox);

  test('moves alone: the thread shows where it is, and the next one takes its place in the list', async () => {
    // With 'first' the request goes out before the undo is over, so the service has the message in
    // Trash right afterwards.
    await send(inThread(93), 'first');
    expect(getFolders()).toEqual([INBOX, 'alice-sent', TRASH]);
    expect(await uidsIn(TRASH)).toContain(93);
    expect(await uidsIn(INBOX)).toContain(71);
    // Row 93 stood for the whole thread, so 71 had no row of its own. It appears only after the
    // list has caught up, hence the poll.
    await expect.poll(() => session.findRow(71)).toBeDefined();
    await toast.onUndo?.();
    expect(getFolders()).toEqual([INBOX, 'alice-sent', INBOX]);
    expect(await uidsIn(INBOX)).toContain(93);
  });

  test('that is deleted late costs no request if it is undone, and returns if the service refuses', async () => {
    // With 'last' the request waits until the toast closes. An undo before that leaves nothing to
    // take back at the service.
    await send(inThread(93), 'last');
    expect(getFolders()).toEqual([INBOX, 'alice-sent', TRASH]);
    await toast.onUndo?.();
    expect([getFolders(), await countChanges()]).toEqual([[INBOX, 'alice-sent', INBOX], 0]);

    await service.dev('POST', '/rules', { path: 'mailboxes/messages', times: 1, status: 503 });
    await send(inThread(93), 'last');
    // Closing the toast sends the move. The rule refuses it, so the message returns to its folder
    // and the user is told.
    await toast.onClose?.();
    expect(getFolders()).toEqual([INBOX, 'alice-sent', INBOX]);
    expect([failures, session.findRow(93)?.id]).toEqual([['Failed to move message to trash'], 93]);
  });
});

test('a thread that will be deleted later shows nowhere, not even in lists that are loaded meanwhile', async () => {
  // The change is shown but not sent. Both inbox messages of the thread appear in Trash, while 203
  // stays in the sent folder.
  const change = mail.move([session.findRow(93)!], { to: findFolder(TRASH) });
  const getFolders = () => getThread().map(({ mailbox }) => mailbox);
  expect(getFolders()).toEqual([TRASH, 'alice-sent', TRASH]);
  // The service still has the thread in the inbox, so these new answers contradict the pending
  // change. It must be applied to them as well, or the thread would reappear.
  await Promise.all([
    session.open(INBOX),
    store.dispatch(getThreads.initiate({ threadId: DINNER }, ASK_SERVICE)),
  ]);
  const isListed = session.getMail().data.results.some(({ thread }) => thread === DINNER);
  expect([isListed, ...getFolders()]).toEqual([false, TRASH, 'alice-sent', TRASH]);
  await change.undo();
  expect(getFolders()).toEqual([INBOX, 'alice-sent', INBOX]);
  expect(await countChanges()).toBe(0);
});

test('an answer marks the answered message, and a sent draft disappears from its row', async () => {
  mail.showAnswered({ mailbox: INBOX, id: 93 }, 'answered');
  expect([session.findRow(93)?.answered, getOpenMessage(93).answered]).toEqual([true, true]);
  await session.open('alice-drafts');
  mail.forgetDrafts('alice-drafts', [301, 302]);
  // A row goes when none of its drafts is left, and otherwise loses just the sent ids. Neither 301
  // nor 302 may remain in a row.
  expect(session.getMail().data.results.map(({ draftIds }) => draftIds)).toEqual([[305], [304], [303]]);
});

// Row 93 stands for a thread of several messages. Alone, one message is deleted by its id;
// otherwise the request names the thread within the inbox, and 71 goes too.
test.each([
  ['alone leaves the others of its conversation', true, [71]],
  ['as a row takes them along', false, []],
])('a message that is deleted forever %s', async (_what, isAlone, left) => {
  expect(await mail.deleteForever([session.findRow(93)!], { isAlone }).send()).toBe(true);
  const uids = await uidsIn(INBOX);
  expect([71, 93].filter((uid) => uids.includes(uid))).toEqual(left);
});

test('a message that another device has deleted stays away, and one that the service keeps comes back', async () => {
  const [gone, kept] = [session.findRow(90)!, session.findRow(92)!];
  const change = mail.deleteForever([gone, kept], { isAlone: true });
  const alice = await service.signedIn('alice');
  // A second sign-in acts as the other device. The later deletion of 90 gets a 404, which counts
  // as done.
  await alice.send('DELETE', `/v1/mailboxes/${INBOX}/messages/90`);
  await service.dev('POST', '/rules', { path: `${INBOX}/messages/92`, method: 'DELETE', status: 403 });
  // One refusal makes the whole change false, but each message has its own request, so 92 returns
  // and 90 doesn't.
  expect(await change.send()).toBe(false);
  expect([session.findRow(90), session.findRow(92)?.id]).toEqual([undefined, 92]);
});

test.each([
  ['was deleted on another device', false, true, [undefined, false]],
  ['is in the new folder already', true, false, [undefined, true]],
])('a message that %s stays away, and the move doesn’t fail', async (_what, isDone, isLate, places) => {
  // Prepared before the other device acts, so the change starts from a place that is out of date
  // when it is sent.
  const change = mail.move([session.findRow(90)!], { to: findFolder(TRASH), isAlone: true });
  const alice = await service.signedIn('alice');
  const batch = [{ mailbox: INBOX, uid: 90, sourceMailbox: INBOX }];
  if (isLate) await alice.send('DELETE', `/v1/mailboxes/${INBOX}/messages/90`);
  else await alice.send('PUT', '/v1/mailboxes/messages', { body: { destination: TRASH, batch } });
  // The elements are evaluated in order, so `isLate` is asked after `send` has its answer. Late
  // means that the message is gone altogether, not that it already lies in Trash.
  expect([await change.send(), change.isLate()]).toEqual([isDone, isLate]);
  expect([session.findRow(90), (await uidsIn(TRASH)).includes(90)]).toEqual(places);
});

test('a move that is undone before its answer is undone at the service, also when the account leaves meanwhile', async () => {
  // The move is made at once and its answer held. Without `times` the rule also matches the PUT
  // that takes the move back.
  await service.dev('POST', '/rules', { method: 'PUT', path: 'mailboxes/messages', after: true, hold: true });
  const change = mail.move([session.findRow(92)!], { to: findFolder(TRASH) });
  void change.send();
  const undoing = change.undo();
  // Another account becomes the active one while the undo waits. The request that moves the mail
  // back must still go out for Alice.
  store.dispatch(userActions.registerAuthSession({ userId: 'u_bob', accessToken: 'legacy-u_bob' }));
  // Must come before `undoing` is awaited: the undo waits for the held answer and would never end.
  await service.dev('DELETE', '/rules');
  expect(await undoing).toBe(true);
  expect(await uidsIn(INBOX)).toContain(92);
});

test('signing out waits for running changes', async () => {
  await service.dev('POST', '/rules', { method: 'PUT', path: 'mailboxes/messages', hold: true });
  void mail.move([session.findRow(92)!], { to: findFolder(TRASH) }).send();
  // Not awaited yet, because the logout can't finish while the move is held.
  const leaving = store.dispatch(logoutActiveAccount());
  const isLoggedOut = async () => (await service.log()).includes('POST /v1/auth/logout');
  // Each look is a round trip to the service, which gives a logout that doesn't wait several
  // chances to show up in the log.
  for (let look = 0; look < 5; look += 1) expect(await isLoggedOut()).toBe(false);
  await service.dev('DELETE', '/rules');
  await leaving;
  expect([await isLoggedOut(), (await uidsIn(TRASH)).includes(92)]).toEqual([true, true]);
});

describe('the list ends up as the service has it', () => {
  // Live updates are on for these tests, so events from the service reach the lists besides the
  // client's own changes.
  beforeEach(async () => {
    await session.connect();
    await session.settle();
  });
  afterEach(disposeMailboxesSocket);

  test('when the answers to a move and to a deletion were lost, and no failure is reported', async () => {
    const lost = { path: '/messages', times: 1, after: true, status: 503 };
    // The two rules differ in method, so the move and the deletion each lose one answer. The delay
    // keeps the move open after the deletion is answered.
    await service.dev('POST', '/rules', { ...lost, method: 'PUT', delayMs: 300 });
    await service.dev('POST', '/rules', { ...lost, method: 'DELETE' });
    const [moved, deleted] = [session.findRow(92)!, session.findRow(90)!];
    const changes = [mail.move([moved], { to: findFolder(TRASH) }), mail.deleteForever([deleted])];
    expect(await Promise.all(changes.map((change) => change.send()))).toEqual([true, true]);
    await session.settle();
    expect([session.findRow(92), session.findRow(90)]).toEqual([undefined, undefined]);
  });

  // The client can't tell from the 503 whether the move was made. If it was, it has to be
  // reversed, and if not, there is nothing to reverse; either way 92 ends up in the inbox.
  test.each([true, false])('when a move is undone whose answer was lost (it was made: %s)', async (after) => {
    const rule = { method: 'PUT', path: 'mailboxes/messages', times: 1, after, delayMs: 300, status: 503 };
    await service.dev('POST', '/rules', rule);
    const change = mail.move([session.findRow(92)!], { to: findFolder(TRASH) });
    void change.send();
    expect(await change.undo()).toBe(true);
    expect(await uidsIn(INBOX)).toContain(92);
    await session.settle();
    expect(session.findRow(92)).toBeDefined();
  });

  test.each([
    ['a message', 94, [94]],
    ['a thread', 93, [71, 93]],
  ])('when a reply arrives while the move of %s can be undone', async (_what, id, moved) => {
    const row = session.findRow(id)!;
    const change = mail.move([row], { to: findFolder(TRASH) });
    // The reply joins the thread after the move was prepared, so it isn't among the messages that
    // the user saw and moved.
    const { uid } = await session.deliver({ thread: row.thread });
    await session.settle();
    expect(await change.send()).toBe(true);
    await session.settle();
    // Sending the move must leave the reply behind with a row of its own, even when the whole
    // thread was moved.
    expect(session.findRow(uid)).toBeDefined();
    expect([await uidsIn(INBOX), await uidsIn(TRASH)]).toEqual([
      expect.arrayContaining([uid]),
      expect.arrayContaining(moved),
    ]);
    await change.undo();
    expect(await uidsIn(INBOX)).toEqual(expect.arrayContaining([uid, ...moved]));
  });

  test('as soon as a thread is moved whose newest message the open thread doesn’t show yet', async () => {
    await store.dispatch(getThreads.initiate({ threadId: DINNER }));
    // Holds the answers for threads, so the open conversation stays without the new message while
    // the list already has it.
    await service.dev('POST', '/rules', { path: '/threads/', hold: true });
    const { uid } = await session.deliver({ thread: DINNER });
    await expect.poll(() => session.findRow(uid)).toBeDefined();
    mail.move([session.findRow(uid)!], { to: findFolder(TRASH) });
    // Checked without a poll: the row has to vanish as soon as the change is created, before
    // anything is sent.
    expect(session.findRow(uid)).toBeUndefined();
    await service.dev('DELETE', '/rules');
  });

  test('when mail comes back to another list than it left', async () => {
    // The row is taken from a list that holds unread mail alone, and the whole inbox is opened
    // afterwards. The deletion has to hide 90 there too.
    await session.open(INBOX, ['unread'], '?seen=false');
    const change = mail.deleteForever([session.findRow(90)!]);
    await session.open(INBOX);
    expect(session.findRow(90)).toBeUndefined();
    await change.undo();
    // The list on screen isn't the one that 90 was taken from, so its return may need another
    // answer from the service.
    await expect.poll(() => session.findRow(90)).toBeDefined();
  });
});
