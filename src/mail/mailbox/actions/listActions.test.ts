/*
 * Runs the actions of a message list against a store and a local service, and compares what the
 * user sees with what the service holds. A test acts through screen.actions, looks at once at the
 * rows and counters in the store, then polls the service for the outcome. Rules at the service
 * refuse requests or hold them back, which places an answer before or after an undo, a second tap
 * or an account switch. The tests share one service, which beforeEach resets before it builds a
 * fresh store and screen.
 */
import { afterAll, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';

/**
 * Hoisted code runs before the static imports below, so the service is up before the application's
 * modules load. For the same reason its own module has to be imported dynamically in here.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { beforeAccountChange } from '@/accounts/accountChange';
import { userActions } from '@/accounts/authSlice';
import { switchActiveAccount } from '@/accounts/resets';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { createTestStore } from '@/api/testing/createTestStore';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { mailboxActions } from '@/mail/folders/mailboxSlice';
import { messageApi } from '@/mail/lists/messageApi';
import { getMessageKey } from '@/mail/lists/messageList';
import { getWishedFlags } from '@/mail/lists/wishes';
import type { Clock } from '@/platform/clock';
import { setAppState } from '@/testing/appState';
import { selectHaptics } from '@/ui/hooks/haptics';
import { createToastPresenter } from '@/ui/toasts/toastPresenter';
import { createUndo, type UndoToastProps } from '@/ui/toasts/undo';
import { type EmailListItem, normalizeEmailItem, type RowKey } from '../rows/emailListItem';
import { createListActions } from './listActions';

// With this replacement, setAppState can send the application to the background without a device.
vi.mock('@/platform/appState', () => import('@/testing/appState'));

const INBOX = 'alice-inbox';
const TRASH = 'alice-trash';
const { getMailboxes } = mailboxApi.endpoints;
const { getMessages, getMailboxMessagesPage } = messageApi.endpoints;

type Store = ReturnType<typeof createTestStore>;

/** Stands for the screen. The toasts are the application's own, and the rows come from the store. */
function createScreen({ getState, dispatch }: Store, change: (item: EmailListItem) => EmailListItem) {
  let selection: readonly RowKey[] = [];
  let undo: UndoToastProps | undefined;
  // Toasts appear when the test looks for them, and stay until the application hides them.
  const coming = new Set<() => void>();
  // An action due in less than a second is collected until getToast runs it. A later one is
  // dropped, so no toast times out in the middle of a test. The delay is compared but not waited
  // for.
  const clock: Clock = {
    after(milliseconds, action) {
      if (milliseconds < 1000) coming.add(action);
      // Cancelling removes the action from the set, so a toast that is withdrawn before a test
      // looks does not show.
      return () => coming.delete(action);
    },
  };
  const toasts = createToastPresenter(clock);
  const getToast = () => {
    // Goes through a copy, because showing one toast may schedule another while the loop runs.
    // Each action leaves the set before it runs and so runs once.
    for (const show of [...coming]) {
      coming.delete(show);
      show();
    }
    // The content is a plain string here, both for undo offers and for errors, so tests compare it
    // with the expected text. Null means that no toast is shown.
    return toasts.shown.get()?.content ?? null;
  };
  // Keeps the props of the offer presented last, which gives undo() below a button to press.
  const { offer, commitOpen, whenEnded } = createUndo(toasts, clock, (props) => {
    undo = props;
    return props.title;
  });
  // Reads the store on each call, so an action sees the rows as earlier actions left them. The
  // change hook lets a test alter a row, for instance take its thread away.
  const getItems = () =>
    getState().message.data.results.map((message) =>
      change(normalizeEmailItem({ aliases: [], message, userAddress: 'alice@vorlix.example' })!),
    );
  const openFolderSheet = vi.fn();
  // Agrees to the discarding unless a test queues another answer.
  const confirmDiscard = vi.fn(async (_drafts: number) => true);
  const actions = createListActions({
    getState,
    dispatch,
    screen: {
      getItems,
      // Folder and id are matched together, since the same id occurs in more than one folder: 90
      // is both in the Inbox and in Sent.
      getItem: (key) => getItems().find(({ mailboxId, id }) => getMessageKey(mailboxId, Number(id)) === key),
      getSelection: () => selection,
      setSelection: (keys) => {
        selection = keys;
      },
      isTapGuarded: () => false,
    },
    getHaptics: () => selectHaptics(getState()),
    offerUndo: offer,
    // Errors go through the same presenter as undo offers, so the tests also cover which of the
    // two is shown first.
    showError: (message) => toasts.show(() => message),
    whenUndoEnded: whenEnded,
    showSelectionLimit: (message) => toasts.show(() => message),
    openFolderSheet,
    closeFolderSheet: () => {},
    confirmDiscard,
    discardLetters: async () => {},
  });
  return {
    confirmDiscard,
    actions,
    offer,
    commitOpen,
    openFolderSheet,
    getSelection: () => selection,
    getToast,
    /** Waits for the toast, then presses its "Undo". */
    async undo(title: string) {
      // Polling also brings the toast up, and that is what sets the props used on the next line.
      // Without it, the press could reach no offer or an older one.
      await expect.poll(getToast).toBe(title);
      undo?.onUndo();
    },
  };
}

let store: Store;
let screen: ReturnType<typeof createScreen>;
/**
 * Read at the time of each call through the closure in beforeEach, so a test can replace it after
 * the screen is built.
 */
let changeItem: (item: EmailListItem) => EmailListItem;

const key = (id: number, mailbox = INBOX) => getMessageKey(mailbox, id);
/**
 * The rows on screen. They can differ from cached(), which reads one folder's stored page whether
 * or not that folder is open.
 */
const listed = () => store.getState().message.data.results.map(({ id }) => id);
const findRow = (id: number) => store.getState().message.data.results.find((row) => row.id === id);
/**
 * An unknown folder counts as 0, so a mistyped id does not fail by itself.
 */
const unseen = (id: string) => store.getState().mailbox.data.find((folder) => folder.id === id)?.unseen ?? 0;
/**
 * Undefined when no page is stored for this folder and these params. The params are part of the
 * key: '' and '?flagged=true' are separate pages.
 */
const cached = (mailbox = INBOX, params = '') =>
  getMailboxMessagesPage
    .select({ mailbox, params })(store.getState())
    .data?.results.map(({ id }) => id);

/**
 * The folder has to be in the store already, otherwise null is selected. It is selected before its
 * messages are requested, because the actions take the open folder from the store.
 */
async function open(mailbox: string, params = '') {
  const folder = store.getState().mailbox.data.find(({ id }) => id === mailbox);
  store.dispatch(mailboxActions.setSelected(folder ?? null));
  await store.dispatch(getMessages.initiate({ mailbox, params }, ASK_SERVICE));
}

/** The bodies of all change requests so far, in their order. */
async function changes(): Promise<unknown[]> {
  const { body } = await service.dev('GET', '/requests');
  return body
    .filter(({ method }: { method: string }) => method !== 'GET')
    .map(({ method, path, body }: Record<string, unknown>) => (method === 'DELETE' ? [path, body] : body));
}

/**
 * What the service holds, regardless of what the store shows. A row that has left the list at once
 * may still be here, which is why most callers poll.
 */
async function uidsIn(mailbox: string): Promise<number[]> {
  const { body } = await service.dev('GET', '/state?user=alice');
  return body.folders.find(({ id }: { id: string }) => id === mailbox).uids;
}

/**
 * The next requests that match the path get a 500, as many as times says; after that the service
 * answers normally.
 */
const refuse = (path: string, times = 1) => service.dev('POST', '/rules', { path, status: 500, times });

/**
 * Holds back one matching request and returns the function that releases it by removing the rule.
 * With a status of 500 in the answer, the refusal arrives at the moment of the release.
 */
async function hold(path: string, answer = {}) {
  const { body } = await service.dev('POST', '/rules', { path, times: 1, hold: true, ...answer });
  return () => service.dev('DELETE', `/rules/${body.id}`);
}

beforeEach(async () => {
  await service.reset();
  // Keeps the errors that the refused requests may log out of the test output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  store = createTestStore();
  store.dispatch(userActions.clean());
  // Alice comes last, and the tests go on with her folders. Bob's session is there for the tests
  // that switch accounts.
  for (const userId of ['u_bob', 'u_alice']) {
    store.dispatch(userActions.registerAuthSession({ userId, accessToken: `legacy-${userId}` }));
  }
  // The folders come first, since open() looks the Inbox up among them.
  await store.dispatch(getMailboxes.initiate({ mailbox: '' }, ASK_SERVICE));
  await open(INBOX);
  changeItem = (item) => item;
  screen = createScreen(store, (item) => changeItem(item));
});
afterAll(() => service.close());

describe('a row that is moved to the trash', () => {
  test('has gone at once, and undo brings it back everywhere', async () => {
    const before = listed();
    const [inInbox, inTrash] = [unseen(INBOX), unseen(TRASH)];
    screen.actions.trash(key(94));
    expect(listed()).not.toContain(94);
    expect(cached()).not.toContain(94);
    // Message 94 is unread, so one unread message passes from the Inbox's counter to that of the
    // Trash.
    expect([unseen(INBOX), unseen(TRASH)]).toEqual([inInbox - 1, inTrash + 1]);
    // Waits until the move has arrived, so that the undo has something to reverse and a second
    // request goes out. An undo before the answer is a separate test below.
    await expect.poll(() => uidsIn(TRASH)).toContain(94);

    await screen.undo('Moved to Trash');
    expect(listed()).toEqual(before);
    expect(cached()).toEqual(before);
    await expect.poll(() => uidsIn(INBOX)).toContain(94);
    expect(unseen(INBOX)).toBe(inInbox);
    expect(await changes()).toEqual([
      { destination: TRASH, threads: ['t_alice_94'] },
      { destination: INBOX, threads: ['t_alice_94'] },
    ]);
  });

  test('that the service refuses comes back with an error, without an offer to undo it', async () => {
    const before = listed();
    await refuse('mailboxes/messages');
    screen.actions.trash(key(94));
    await expect.poll(screen.getToast).toBe('Failed to move message');
    expect(listed()).toEqual(before);
    // Looks a second time, because an undo offer scheduled after the error would come up now and
    // take its place.
    expect(screen.getToast()).toBe('Failed to move message');
  });

  test('that is refused late leaves the undo of the next one, and the error follows', async () => {
    const release = await hold('mailboxes/messages', { status: 500 });
    screen.actions.trash(key(94));
    // The rule holds a single request. Waiting until the move of 94 has reached the service makes
    // sure that the rule is spent on it and not on the move of 90.
    await expect.poll(changes).toHaveLength(1);
    screen.actions.trash(key(90));
    await release();
    // The return of 94 shows that the refusal has been handled, so the toast examined next had the
    // chance to be replaced by the error.
    await expect.poll(listed).toContain(94);
    await screen.undo('Moved to Trash');
    await expect.poll(screen.getToast).toBe('Failed to move message');
    expect(listed()).toContain(90);
  });

  test('stays in its folder when the service refuses the move after the undo', async () => {
    const before = listed();
    const release = await hold('mailboxes/messages', { status: 500 });
    screen.actions.trash(key(94));
    await screen.undo('Moved to Trash');
    await release();
    // One request is expected: the refused move changed nothing at the service, so there is
    // nothing to move back.
    await expect.poll(changes).toHaveLength(1);
    expect(listed()).toEqual(before);
  });

  test('disappears again when the service refuses to undo the move', async () => {
    screen.actions.trash(key(94));
    // The rule must not be set before the first move is through, or it would refuse that move
    // instead of the undo.
    await expect.poll(() => uidsIn(TRASH)).toContain(94);
    await refuse('mailboxes/messages');
    await screen.undo('Moved to Trash');
    await expect.poll(screen.getToast).toBe('Failed to move message');
    expect(listed()).not.toContain(94);
  });

  test('comes back into its own list alone', async () => {
    const release = await hold('mailboxes/messages');
    screen.actions.trash(key(90));
    await open('alice-sent');
    const sent = listed();
    // Sent has a message 90 of its own. A row put back by id alone, without regard to the folder,
    // would disturb this list.
    expect(sent).toContain(90);
    await screen.undo('Moved to Trash');
    expect(listed()).toEqual(sent);
    // The row returns to the Inbox's stored page although Sent is on screen.
    expect(cached()).toContain(90);
    await release();
  });

  test('comes back into a filtered list only where it was', async () => {
    // Loads a second, filtered page of the Inbox into the store. 90 has a star and 94 has none, so
    // this page has 90 to lose and to get back.
    await store.dispatch(
      getMailboxMessagesPage.initiate({ mailbox: INBOX, params: '?flagged=true' }, ASK_SERVICE),
    );
    screen.actions.trash(key(94));
    screen.actions.trash(key(90));
    expect(cached(INBOX, '?flagged=true')).not.toContain(90);
    await screen.undo('Moved to Trash');
    expect(cached(INBOX, '?flagged=true')).toContain(90);
    expect(cached(INBOX, '?flagged=true')).not.toContain(94);
  });

  test('still goes to the trash when the user switches accounts, without a toast in the next one', async () => {
    const release = await hold('mailboxes/messages');
    // Registers the commit of open undo offers to run before an account change. What the
    // registration returns goes to onTestFinished, so the hook does not outlast the test.
    onTestFinished(beforeAccountChange(screen.commitOpen));
    screen.actions.trash(key(94));
    await expect.poll(screen.getToast).toBe('Moved to Trash');
    switchActiveAccount(store.dispatch, 'u_bob');
    expect(screen.getToast()).toBeNull();
    await release();
    await expect.poll(() => uidsIn(TRASH)).toContain(94);
    // Bob's list has not been loaded, so an empty list also shows that none of Alice's rows were
    // put into it.
    expect(listed()).toEqual([]);
  });

  test.each([
    ['another account becomes active', () => switchActiveAccount(store.dispatch, 'u_bob')],
    ['the user leaves the application', () => setAppState('background')],
  ])('goes with its whole conversation, even when %s before that is known', async (_event, leave) => {
    // Without a limit on its uses, this rule holds all matching requests until it is removed. The
    // user therefore leaves while the conversation's messages are still unknown.
    await service.dev('POST', '/rules', { path: '/threads/', hold: true });
    // The application's state lives outside the store, so beforeEach would not bring it back from
    // the background.
    onTestFinished(() => setAppState('active'));
    screen.actions.trash(key(93));
    leave();
    await expect.poll(() => uidsIn(TRASH)).toEqual(expect.arrayContaining([93, 71]));
    await service.dev('DELETE', '/rules');
  });

  test('opens the choice of folders when there is no trash', () => {
    const folders = store.getState().mailbox.data.filter(({ id }) => id !== TRASH);
    // Takes the Trash out of the store's folders; the service still has it.
    store.dispatch(mailboxActions.setData(folders));
    screen.actions.trash(key(94));
    expect(screen.openFolderSheet).toHaveBeenCalled();
    // The row becomes the selection, so the folder chosen in the sheet has a row to apply to.
    expect(screen.getSelection()).toEqual([key(94)]);
    expect(listed()).toContain(94);
  });

  test('brings a conversation back to all the folders that it lay in', async () => {
    const batch = [{ mailbox: INBOX, uid: 71, sourceMailbox: INBOX }];
    // Puts 71 into Travel first, so that the conversation of 93 lies in two folders. An undo that
    // sent everything to the Inbox would fail the check on 71.
    await store.dispatch(messageApi.endpoints.moveMessage.initiate({ destination: 'alice-travel', batch }));
    screen.actions.trash(key(93));
    await expect.poll(() => uidsIn(TRASH)).toEqual(expect.arrayContaining([93, 71]));
    await screen.undo('Moved to Trash');
    await expect.poll(() => uidsIn(INBOX)).toContain(93);
    await expect.poll(() => uidsIn('alice-travel')).toContain(71);
    expect(await uidsIn('alice-sent')).toContain(203);
  });

  test('from Sent goes with all of the conversation’s answers, without its received mail', async () => {
    await open('alice-sent');
    const answers = [204, 205, 206, 207];
    // One row stands for the four answers. It is looked up, so the test does not depend on which
    // of them the list shows.
    const row = listed().find((id) => answers.includes(id))!;
    screen.actions.trash(key(row, 'alice-sent'));
    await expect.poll(() => uidsIn(TRASH)).toEqual(expect.arrayContaining(answers));
    expect(await uidsIn(INBOX)).toEqual(expect.arrayContaining([88, 70, 64, 58]));
    await screen.undo('Moved to Trash');
    await expect.poll(() => uidsIn('alice-sent')).toEqual(expect.arrayContaining(answers));
  });
});

test('a change that can still be undone is sent for its own account before another one becomes active', async () => {
  onTestFinished(beforeAccountChange(screen.commitOpen));
  const request = messageApi.endpoints.deleteMessage.initiate({ mailbox: INBOX, message: 94 });
  // The deletion is sent when the offer closes, not when it is made. Closing it before the switch
  // lets the request go out while Alice's account is still active.
  screen.offer({ title: 'Message deleted', onClose: () => store.dispatch(request) });
  switchActiveAccount(store.dispatch, 'u_bob');
  await expect.poll(() => uidsIn(INBOX)).not.toContain(94);
});

test('a row without a thread moves to Junk by its own id, and only its folder counts it', async () => {
  // Without a thread, the move has to name the message by folder and uid, as the request checked
  // below shows.
  changeItem = (item) => ({ ...item, threadId: undefined });
  const [inInbox, inJunk] = [unseen(INBOX), unseen('alice-junk')];
  screen.actions.junk(key(84));
  // 84 is unread: the Inbox counts one less, while Junk's counter stays as it was.
  expect([unseen(INBOX), unseen('alice-junk')]).toEqual([inInbox - 1, inJunk]);
  await expect.poll(() => uidsIn('alice-junk')).toContain(84);
  const [request] = await changes();
  expect(request).toEqual({
    destination: 'alice-junk',
    batch: [{ mailbox: INBOX, uid: 84, sourceMailbox: INBOX }],
  });
});

describe('a star', () => {
  test('that is tapped three times costs one request', async () => {
    const release = await hold('mailboxes/messages');
    // The first tap sends a star. The second and third change only the wish, to off and on again,
    // so the wish matches the answer and no second request is needed.
    for (let tap = 0; tap < 3; tap += 1) screen.actions.star(key(94));
    expect(findRow(94)?.flagged).toBe(true);
    await release();
    // The request count below means something only after the answer has been handled, since a
    // further request would go out at that point.
    await expect.poll(() => isPending(94)).toBe(false);
    const messages = [{ thread: 't_alice_94', mailbox: INBOX, uid: 94 }];
    expect(await changes()).toEqual([{ messages, flagged: true }]);
    expect(findRow(94)?.flagged).toBe(true);
  });

  test('that is removed while the first request is under way is removed by a second one', async () => {
    const release = await hold('mailboxes/messages');
    screen.actions.star(key(94));
    screen.actions.star(key(94));
    await release();
    await expect.poll(changes).toHaveLength(2);
    // The star was set on a single message but is removed from the whole thread, hence the
    // different form of the request.
    expect((await changes())[1]).toEqual({ threads: ['t_alice_94'], flagged: false });
    expect(findRow(94)?.flagged).toBe(false);
  });

  test.each([
    ['the user’s last tap sets it', 3],
    ['the user’s last tap removes it', 2],
  ])('is not there after a refusal when %s', async (_case, taps) => {
    await refuse('mailboxes/messages');
    for (let tap = 0; tap < taps; tap += 1) screen.actions.star(key(94));
    await expect.poll(() => isPending(94)).toBe(false);
    expect(findRow(94)?.flagged).toBe(false);
    // In both cases one request is enough. After two taps the last wish is no star, which is what
    // the service holds after its refusal.
    expect(await changes()).toHaveLength(1);
    // Two taps leave the star as it was, so the refusal changes nothing for the user.
    expect(screen.getToast()).toBe(taps === 3 ? 'Failed to update star status' : null);
  });

  test('that is refused leaves the undo of a move before it, and the error follows', async () => {
    const release = await hold('mailboxes/messages', { status: 500 });
    screen.actions.star(key(94));
    await expect.poll(changes).toHaveLength(1);
    screen.actions.trash(key(90));
    await release();
    await expect.poll(() => isPending(94)).toBe(false);
    await screen.undo('Moved to Trash');
    await expect.poll(screen.getToast).toBe('Failed to update star status');
    expect(listed()).toContain(90);
  });

  test('stays in a list that is loaded before the service has it', async () => {
    const release = await hold('mailboxes/messages');
    screen.actions.star(key(94));
    // The service has not taken the star yet and still lists 94 without one, so the reloaded row
    // must get it from the pending wish. 83 shows that other rows are left alone.
    await open(INBOX);
    expect([findRow(94)?.flagged, findRow(83)?.flagged]).toEqual([true, false]);
    await release();
    await expect.poll(() => isPending(94)).toBe(false);
  });
});

test('a mark belongs to a message of its folder, not to the one with the same id in another', async () => {
  const release = await hold('mailboxes/messages');
  screen.actions.toggleRead(key(90));
  // The second tap opposes the first, so a request follows once the first is released. Sent's own
  // message 90 is checked before and after that.
  screen.actions.toggleRead(key(90));
  await open('alice-sent');
  expect(findRow(90)?.seen).toBe(true);
  await release();
  await expect.poll(changes).toHaveLength(2);
  expect(findRow(90)?.seen).toBe(true);
});

/** Whether the store still holds a change that the service has not confirmed. */
const isPending = (id: number) => {
  // The row must be in the list on screen.
  const row = findRow(id)!;
  const { showInList } = getWishedFlags(store);
  // Passes two opposite copies of the row, one with both flags on and one with both off. A pending
  // wish overrides a flag in both, so they come out equal; without one they stay different.
  const [seen, unseen] = [true, false].map((flag) => showInList({ ...row, seen: flag, flagged: flag }));
  return seen!.flagged === unseen!.flagged || seen!.seen === unseen!.seen;
};

test('a message that cannot be marked read is unread again, and counted', async () => {
  const before = unseen(INBOX);
  await refuse('mailboxes/messages');
  screen.actions.markRead(key(94));
  // The second call finds the message shown as read already, so the counter drops by one rather
  // than two and a single request goes out.
  screen.actions.markRead(key(94));
  expect([findRow(94)?.seen, unseen(INBOX)]).toEqual([true, before - 1]);
  await expect.poll(() => findRow(94)?.seen).toBe(false);
  expect(unseen(INBOX)).toBe(before);
  expect(await changes()).toHaveLength(1);
});

test('marking read and unread again before the refusal leaves the counter as it was', async () => {
  const before = unseen(INBOX);
  await refuse('mailboxes/messages');
  screen.actions.toggleRead(key(94));
  // The last wish, unread, is what the service still holds after the refusal. Correcting the
  // counter again for the refusal would leave it one too high.
  screen.actions.toggleRead(key(94));
  await expect.poll(changes).toHaveLength(1);
  await expect.poll(() => isPending(94)).toBe(false);
  expect([findRow(94)?.seen, unseen(INBOX)]).toEqual([false, before]);
});

describe('a selection', () => {
  const select = (...ids: number[]) => {
    for (const id of ids) screen.actions.toggleSelection(key(id));
  };

  test('moves with and without threads, offers undo after the service’s answer, and comes back', async () => {
    // Only 94 loses its thread, so the selection goes out as two requests, one by message and one
    // by threads. The undo doubles them to the four expected at the end.
    changeItem = (item) => (item.id === '94' ? { ...item, threadId: undefined } : item);
    const before = listed();
    select(94, 93, 81);
    const [inInbox, inTravel] = [unseen(INBOX), unseen('alice-travel')];
    screen.actions.moveSelection('alice-travel');
    expect(screen.getSelection()).toEqual([]);
    // Two of the three rows are unread.
    expect([unseen(INBOX), unseen('alice-travel')]).toEqual([inInbox - 2, inTravel + 2]);
    await screen.undo('Moved to Travel');
    expect(listed()).toEqual(before);
    await expect.poll(() => uidsIn(INBOX)).toEqual(expect.arrayContaining([94, 93, 81]));
    expect(await changes()).toHaveLength(4);
  });

  test('of which the service refuses a part keeps that part', async () => {
    changeItem = (item) => (item.id === '94' ? { ...item, threadId: undefined } : item);
    select(94, 93);
    await refuse('mailboxes/messages');
    screen.actions.moveSelection('alice-travel');
    await expect.poll(screen.getToast).toBe('Failed to move messages');
    const inTravel = await uidsIn('alice-travel');
    // Which of the two requests meets the refusal is left open, so the service is asked. A row
    // must be listed exactly when it is not in Travel.
    for (const id of [94, 93]) expect(listed().includes(id)).toBe(!inTravel.includes(id));
  });

  test('is marked read and unread, and counted', async () => {
    const before = unseen(INBOX);
    select(94, 83);
    screen.actions.readSelection();
    // 94 is unread and 83 is read. Marking both read lowers the counter by one; marking both
    // unread then raises it by two, to one above the start.
    expect([findRow(94)?.seen, unseen(INBOX)]).toEqual([true, before - 1]);
    screen.actions.readSelection();
    expect([findRow(83)?.seen, unseen(INBOX)]).toEqual([false, before + 1]);
    expect(screen.getSelection()).toHaveLength(2);
    await expect.poll(changes).toHaveLength(2);
  });

  test('is as it was when the service refuses', async () => {
    const before = unseen(INBOX);
    select(94, 83);
    // Two refusals, one for the read marks and one for the stars.
    await refuse('mailboxes/messages', 2);
    screen.actions.readSelection();
    screen.actions.starSelection();
    await expect.poll(() => findRow(94)).toMatchObject({ seen: false, flagged: false });
    // 83 was read from the start and must stay so; the refusal restores former states and does not
    // simply reverse the flag.
    expect([findRow(83)?.seen, unseen(INBOX)]).toEqual([true, before]);
  });

  test('is marked as last chosen, also where an older change is still under way', async () => {
    const release = await hold('mailboxes/messages');
    screen.actions.toggleRead(key(94));
    select(94, 83);
    // Both rows show as read by now, 94 because of the pending tap, so this marks them unread. The
    // request for 83 need not wait, while 94 follows after its first answer: three requests in
    // all.
    screen.actions.readSelection();
    await release();
    await expect.poll(changes).toHaveLength(3);
    // A separate session reads the messages directly from the service, so the store's own view
    // cannot hide a difference.
    const elsewhere = await service.signedIn('alice');
    for (const id of [94, 83]) {
      const { body } = await elsewhere.get(`/v1/mailboxes/${INBOX}/messages/${id}`);
      expect([body.seen, findRow(id)?.seen]).toEqual([false, false]);
    }
  });

  test('loses its stars by thread', async () => {
    // Both rows have a star, so the action removes stars, and the two threads share one request.
    select(90, 69);
    screen.actions.starSelection();
    await expect.poll(changes).toHaveLength(1);
    expect(await changes()).toEqual([{ threads: ['t_alice_90', 't_alice_69'], flagged: false }]);
    expect([findRow(90)?.flagged, findRow(69)?.flagged]).toEqual([false, false]);
  });

  test('is deleted for good from the trash, a thread’s row with all its mail there', async () => {
    await open(TRASH);
    const rows = store.getState().message.data.results;
    // The Trash shows one single message and one thread of three. Both kinds must be there, as
    // they are deleted in different ways.
    expect(rows.map(({ threadSize }) => threadSize).sort()).toEqual([1, 3]);
    for (const { id } of rows) screen.actions.toggleSelection(key(id, TRASH));
    screen.actions.trashSelection();
    expect(listed()).toEqual([]);
    // An empty folder proves that the thread's other two messages went too, though they had no row
    // of their own.
    await expect.poll(() => uidsIn(TRASH)).toEqual([]);
    expect(screen.getToast()).toBeNull();
  });

  test('that cannot be deleted comes back', async () => {
    await open(TRASH);
    const before = listed();
    for (const id of before) screen.actions.toggleSelection(key(id, TRASH));
    // The single message and the thread are deleted by separate requests, so both have to be
    // refused for the whole list to return.
    await refuse('.', 2);
    screen.actions.trashSelection();
    await expect.poll(screen.getToast).toBe('Failed to delete messages');
    expect(listed()).toEqual(before);
  });
});

test('discarding a row of Drafts discards all drafts that it stands for, after a question that names their number', async () => {
  await open('alice-drafts');
  // Declines once; the second attempt gets the default answer, yes.
  screen.confirmDiscard.mockResolvedValueOnce(false);
  screen.actions.trash(key(303, 'alice-drafts'));
  // The row stands for two drafts, and the question gets that number. It is polled because the
  // question may come after the action has returned.
  await expect.poll(() => screen.confirmDiscard.mock.calls).toEqual([[2]]);
  expect(listed()).toContain(303);
  screen.actions.trash(key(303, 'alice-drafts'));
  await expect.poll(listed).not.toContain(303);
  // Four drafts would remain if the row's own message alone were deleted.
  await expect.poll(() => uidsIn('alice-drafts')).toEqual([301, 304, 305]);
});

test('a draft that cannot be discarded comes back', async () => {
  await open('alice-drafts');
  await refuse('drafts/messages');
  screen.actions.trash(key(301, 'alice-drafts'));
  // The wording is singular because one row is refused.
  await expect.poll(screen.getToast).toBe('Failed to discard draft');
  expect(listed()).toContain(301);
});
