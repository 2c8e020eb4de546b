/*
 * Drives a mail session against a local service by rolls of dice, and compares the client's store
 * with the service's own answers. A storm has five gusts of five steps. Before each step a rule is
 * set that delays or spoils an answer, and some requests run on while the next step begins. After
 * a gust the rules are removed, the changes collected in underWay are awaited and the session
 * settles; only then do expectTruth and expectOpenTruth compare. Without that order a late answer
 * could pass for a wrong list.
 */
import { afterAll, afterEach, expect, test, vi } from 'vitest';

/**
 * Hoisted code runs before the imports below, so the service is up before the application's
 * modules load. For the same reason its helper has to be imported inside.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { ASK_SERVICE } from '@/api/freshAnswers';
import { eventually, type MailSession, startMailSession } from '@/api/testing/mailSession';
import { getMailChanges, type PendingChange } from '@/mail/changes';
import { mailboxActions } from '@/mail/folders/mailboxSlice';
import { getCachedLists, getCachedMessages, getCachedThreads } from '@/mail/lists/cachedMail';
import { messageApi } from '@/mail/lists/messageApi';
import { selectCurrentListQuery } from '@/mail/lists/messageListSelectors';
import { messageActions } from '@/mail/lists/messageSlice';
import type { MessageFilter } from '@/mail/lists/types';
import { disposeMailboxesSocket } from '@/mail/live';
import type { MessageRow } from '@/mail/records';
import type { AppDispatch, StoreAccess } from '@/store/state';
import { createDice } from '@/testing/dice';
import { judgeList, NO_ATTEMPT } from './list/pageContent';
import { showFolder, showQuery } from './main/shownList';
import { MAX_SELECTION_COUNT } from './rows/listOptions';

/**
 * Random steps: mail arrives, changes and disappears on another device, while the user opens folders, filters, scrolls,
 * marks, moves and undoes, answers are late and the connection breaks. In the end every list and every open thread must
 * equal the service's.
 */
const FOLDERS = [
  'alice-inbox',
  'alice-travel',
  'alice-trash',
  'alice-receipts',
  'alice-sent',
  'alice-drafts',
];
const THREADS = ['t_alice_71', 't_alice_58', 't_alice_94', 't_alice_501', 't_alice_601'];
const FILTERS: MessageFilter[] = ['all', 'all', ['unread'], ['read'], ['starred']];

/** The rows of a large phone. */
const SCREENFUL = 8;

type Dice = ReturnType<typeof createDice>;

const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

const { getMessages, refreshMessages, updateMessages, moveMessage, deleteMessage, deleteThreads } =
  messageApi.endpoints;

function openFolder({ store }: MailSession, { pick }: Dice): void {
  const { getState } = store;
  const dispatch = store.dispatch as AppDispatch;
  // The dice are rolled for each mailbox in turn, so it can happen that none matches; then the
  // first one is opened.
  const folder =
    getState().mailbox.data.find(({ id }) => id === pick(FOLDERS)) ?? getState().mailbox.data[0]!;
  // Taken before the dispatches, because these change both values and the conditions below need
  // the former ones.
  const before = [getState().mailbox.selected?.id, selectCurrentListQuery(getState())];
  dispatch(mailboxActions.setSelected(folder));
  if (folder.id !== before[0]) dispatch(showFolder(folder.id));
  dispatch(messageActions.setFilter(pick(FILTERS)));
  const params = selectCurrentListQuery(getState());
  if (folder.id !== before[0] || params !== before[1]) dispatch(showQuery(folder.id, params));
  // Like the page, it repeats the request until the list arrives or the user chooses another one.
  const read = async (): Promise<void> => {
    const request = { mailbox: folder.id, params, isValidating: false };
    // Asks the service even if the list is cached, and leaves no subscription behind.
    const { isError } = await dispatch(
      getMessages.initiate(request, { forceRefetch: true, subscribe: false }),
    );
    // Once the user has moved on, a failed request is dropped. Otherwise it would be repeated for
    // a list that is no longer shown.
    const isShown =
      getState().mailbox.selected?.id === folder.id && selectCurrentListQuery(getState()) === params;
    if (isError && isShown) await read();
  };
  // Not awaited, so the next steps can run while the list is still loading.
  void read();
}

/** Like the page, it reads on while there is less than a screenful. */
function fillScreen(session: MailSession): void {
  const { data, dataMailboxId, isValidating } = session.getMail();
  const page = dataMailboxId ? data : undefined;
  const atRest = { isOutdated: false, beginning: NO_ATTEMPT, nextPage: NO_ATTEMPT };
  // No attempt is passed on, so the cursor alone decides here; a request under way is ruled out by
  // isValidating below.
  const { isNextPageDue } = judgeList({ ...atRest, page, rows: data.results.length });
  if (isNextPageDue && !isValidating && data.results.length < SCREENFUL) readOn(session);
}

function readOn({ store }: MailSession): void {
  const state = store.getState();
  const { nextCursor: cursor } = state.message.data;
  const query = selectCurrentListQuery(state);
  // With the cursor c, an empty query becomes ?cursor=c, and any other gets &cursor=c at its end.
  // Without a cursor the list is read from its top again.
  const params = cursor ? `${query}${query ? '&' : '?'}cursor=${cursor}` : query;
  const request = { mailbox: state.mailbox.selected!.id, params, isCursorPagination: cursor !== undefined };
  void store.dispatch(refreshMessages.initiate(request));
}

/** Any message that the service has now. */
async function pickMessage({ pick }: Dice): Promise<{ mailbox: string; uid: number } | null> {
  // Asks the service and not the store, so the message may be one that the client hasn't loaded.
  const { body } = await service.dev('GET', '/state?user=u_alice');
  const mailbox = pick(FOLDERS);
  const { uids } = body.folders.find(({ id }: { id: string }) => id === mailbox);
  return uids.length > 0 ? { mailbox, uid: pick(uids) } : null;
}

/** Any message that belongs to a conversation, from any folder. */
async function pickThreadMessage({ pick }: Dice): Promise<MessageRow | null> {
  const { body } = await (await service.signedIn('alice')).get(`/v1/threads/${pick(THREADS)}`);
  return body.results ? pick(body.results as MessageRow[]) : null;
}

/** The user's changes that have not been sent or undone yet. */
let underWay: Promise<unknown>[] = [];

/**
 * Some of the rows on screen, or as many as can be selected. Rows of Drafts are left out by default: such a row may
 * stand for several drafts.
 */
function pickRows({ getMail, store }: MailSession, { pick, roll }: Dice, withDrafts = false): MessageRow[] {
  const { data, dataMailboxId } = getMail();
  const { selected } = store.getState().mailbox;
  // After a change of folder the rows may still belong to the former one. None are picked then.
  const isShown = dataMailboxId === selected?.id && (withDrafts || selected?.id !== 'alice-drafts');
  if (!isShown || data.results.length === 0) return [];
  // A quarter of the rolls take all rows up to the limit; the others draw one row or three. The
  // set removes a row that was drawn twice, so three draws may give fewer rows.
  if (roll() < 0.25) return data.results.slice(0, MAX_SELECTION_COUNT);
  return [...new Set(Array.from({ length: roll() < 0.7 ? 1 : 3 }, () => pick(data.results)))];
}

/** The change is sent, undone before it is sent, or undone while the request is under way. */
function goThrough(change: PendingChange, { roll }: Dice): void {
  // One roll decides both: 0.3 only sends, 0.6 sends and also undoes after at most about 300 ms,
  // and 0.9 only undoes.
  const fate = roll();
  if (fate < 0.7) underWay.push(change.send());
  if (fate > 0.5) underWay.push(wait(roll() * 300).then(change.undo));
}

/** Changes that the user makes to rows on screen. */
const OWN_STEPS: typeof STEPS = [
  (session, dice) => {
    const mail = getMailChanges(session.store as StoreAccess);
    underWay.push(mail.setSeen(pickRows(session, dice), dice.roll() < 0.5));
  },
  (session, dice) => {
    const mail = getMailChanges(session.store as StoreAccess);
    underWay.push(mail.setFlagged(pickRows(session, dice), dice.roll() < 0.5));
  },
  (session, dice) => {
    const { data, selected } = session.store.getState().mailbox;
    // The target is one of the first four folders, so neither Sent nor Drafts, and not the open
    // folder either.
    const to = dice.pick(data.filter(({ id }) => id !== selected?.id && FOLDERS.slice(0, 4).includes(id)));
    const rows = pickRows(session, dice);
    if (rows.length > 0) goThrough(getMailChanges(session.store as StoreAccess).move(rows, { to }), dice);
  },
  (session, dice) => {
    const rows = pickRows(session, dice, true);
    if (rows.length === 0) return;
    const mail = getMailChanges(session.store as StoreAccess);
    // The rows come from the loaded list, so its mailbox decides: drafts are discarded, other
    // messages are deleted for good.
    const isDrafts = session.getMail().dataMailboxId === 'alice-drafts';
    const change = isDrafts ? mail.discardDrafts(rows) : mail.deleteForever(rows);
    underWay.push(dice.roll() < 0.5 ? change.send() : change.undo());
  },
];

/** All possible steps. */
const STEPS: ((session: MailSession, dice: Dice) => unknown)[] = [
  openFolder,
  openFolder,
  readOn,
  (session, { roll }) => session.deliver({ seen: roll() < 0.3 }),
  (session, { pick }) =>
    session.deliver({ thread: pick(THREADS), folder: pick([...FOLDERS.slice(0, 2), 'alice-sent']) }),
  async ({ store }, dice) => {
    const message = await pickMessage(dice);
    if (message)
      await store.dispatch(deleteMessage.initiate({ mailbox: message.mailbox, message: message.uid }));
  },
  async ({ store }, dice) => {
    const message = await pickMessage(dice);
    const destination = dice.pick(FOLDERS.slice(0, 3).filter((id) => id !== message?.mailbox));
    if (!message || message.mailbox === 'alice-drafts') return;
    const batch = [{ ...message, sourceMailbox: message.mailbox }];
    await store.dispatch(moveMessage.initiate({ destination, batch }));
  },
  ({ store }, { pick }) =>
    store.dispatch(
      moveMessage.initiate({ destination: pick(FOLDERS.slice(0, 3)), threads: [pick(THREADS)] }),
    ),
  async ({ store }, dice) => {
    const message = await pickMessage(dice);
    if (!message) return;
    const messages = [{ ...message, thread: '' }];
    await store.dispatch(updateMessages.initiate({ messages, seen: dice.roll() < 0.5 }));
  },
  async ({ store }, dice) => {
    const row = await pickThreadMessage(dice);
    if (!row) return;
    const messages = [{ thread: row.thread!, mailbox: row.mailbox, uid: row.id }];
    await store.dispatch(updateMessages.initiate({ messages, flagged: dice.roll() < 0.6 }));
  },
  async ({ store }, dice) => {
    const row = await pickThreadMessage(dice);
    if (row) await store.dispatch(deleteMessage.initiate({ mailbox: row.mailbox, message: row.id }));
  },
  async ({ store }, { pick, roll }) => {
    const [origin, destination] = [pick(FOLDERS.slice(0, 4)), pick(FOLDERS.slice(0, 4))];
    // Reads whole pages until there are at least 30 or 90 rows or the folder ends, so the move can
    // also take conversations that are not on screen.
    const rows = await readTruth(origin, '', roll() < 0.5 ? 30 : 90);
    if (origin === destination || rows.length === 0) return;
    const threads = rows.flatMap(({ thread }) => thread ?? []);
    await store.dispatch(moveMessage.initiate({ destination, threads }));
  },
  ({ store }, { pick, roll }) =>
    store.dispatch(updateMessages.initiate({ threads: [pick(THREADS)], seen: roll() < 0.5 })),
  ({ store }, { pick }) =>
    store.dispatch(deleteThreads.initiate({ mailbox: pick(FOLDERS), threads: [pick(THREADS)] })),
  () => service.dev('POST', '/events', { userId: 'u_alice', name: 'disconnect' }),
];

/**
 * Turns each row into a short text that is easy to compare. An unread, starred row 7 in a thread
 * of three becomes "7 unread starred 3"; a read one without a star or a thread size is just "7".
 */
const look = (rows: MessageRow[]) =>
  rows.map(({ id, seen, flagged, threadSize }) =>
    [id, !seen && 'unread', flagged && 'starred', threadSize].filter(Boolean).join(' '),
  );

/** The service's list, at least as long as the given length. */
async function readTruth(mailbox: string, query: string, length: number): Promise<MessageRow[]> {
  const headers = { authorization: 'Bearer legacy-u_alice', 'x-user-id': 'u_alice' };
  const rows: MessageRow[] = [];
  let cursor: string | undefined;
  // Reads at least one page and adds whole pages, so there may be more rows than asked for. The
  // callers cut off the rest where it matters.
  do {
    const params = cursor ? `${query}${query ? '&' : '?'}cursor=${cursor}` : query;
    const answer = await fetch(`${service.url}/v1/mailboxes/${mailbox}/messages${params}`, { headers });
    const page = await answer.json();
    rows.push(...(page.results ?? []));
    cursor = page.nextCursor;
  } while (cursor && rows.length < length);
  return rows;
}

async function expectTruth(session: MailSession): Promise<void> {
  // The request isn't awaited, so the state below may still have too few rows, and the comparison
  // can succeed only once the page has come.
  fillScreen(session);
  const state = session.store.getState();
  const { body } = await (await service.signedIn('alice')).get('/v1/mailboxes');
  expect(state.mailbox.data.map(({ id, unseen }) => [id, unseen])).toEqual(
    body.results.map(({ id, unseen }: { id: string; unseen: number }) => [id, unseen]),
  );
  const { data, dataMailboxId, staleMailboxIds } = state.message;
  expect(dataMailboxId).toBe(state.mailbox.selected?.id);
  const truth = await readTruth(dataMailboxId!, selectCurrentListQuery(state), data.results.length);
  // A list without a cursor must equal all the rows that were read, so rows missing at its end are
  // noticed. One with a cursor is compared only as far as it goes: 30 loaded rows with the
  // service's first 30.
  const isWhole = data.nextCursor === undefined;
  expect(look(data.results)).toEqual(look(isWhole ? truth : truth.slice(0, data.results.length)));
  // A folder with three messages needs three rows, a longer one at least eight.
  expect(data.results.length).toBeGreaterThanOrEqual(Math.min(SCREENFUL, truth.length));

  for (const { originalArgs, data: cached } of getCachedLists(state)) {
    const { mailbox, params = '' } = originalArgs;
    // These mailboxes are marked as stale, so their cached lists may differ from the service's.
    if (staleMailboxIds.includes(mailbox)) continue;
    const rows = await readTruth(mailbox, params, cached.results.length);
    // Mailbox and query stand on both sides, so that a failure shows which list differs.
    expect([mailbox, params, ...look(cached.results)]).toEqual([
      mailbox,
      params,
      ...look(rows.slice(0, cached.results.length)),
    ]);
  }
}

/** Opens threads with all their messages, as the reader does. */
async function openThreads({ store }: MailSession): Promise<void> {
  for (const threadId of THREADS.slice(0, 3)) {
    // The request keeps its subscription, so the thread stays in the cache and can be compared
    // after each gust.
    const { data } = await store.dispatch(messageApi.endpoints.getThreads.initiate({ threadId }));
    for (const { mailbox, id } of data?.results ?? []) {
      await store.dispatch(messageApi.endpoints.getMessage.initiate({ mailbox, id }));
    }
  }
}

async function expectOpenTruth({ store }: MailSession): Promise<void> {
  const alice = await service.signedIn('alice');
  // Only the thread's list has the number of its messages.
  const name = (rows: MessageRow[] = []) =>
    rows.map((row) => `${row.mailbox} ${look([{ ...row, threadSize: undefined }])}`).sort();
  const { getThreads } = messageApi.endpoints;
  for (const { originalArgs } of getCachedThreads(store.getState())) {
    // Like the reader, it repeats a request that has failed.
    const { isError } = getThreads.select(originalArgs)(store.getState());
    if (isError) await store.dispatch(getThreads.initiate(originalArgs, ASK_SERVICE));
  }
  // The cache is read anew, since the loop above may have replaced failed answers. The texts are
  // sorted, so the order of the messages isn't compared.
  for (const { originalArgs, data } of getCachedThreads(store.getState())) {
    const { body } = await alice.get(`/v1/threads/${originalArgs.threadId}`);
    expect([originalArgs.threadId, ...name(data.results)]).toEqual([
      originalArgs.threadId,
      ...name(body.results),
    ]);
  }
  for (const message of getCachedMessages(store.getState())) {
    const { status, body } = await alice.get(`/v1/mailboxes/${message.mailbox}/messages/${message.id}`);
    // A deleted message stays readable while it is open.
    if (status === 200) expect(name([message])).toEqual(name([body]));
  }
}

/** Delays an answer, now and then by seconds, or loses it. The service may have done the work or not. */
function makeTrouble({ roll, pick }: Dice): object {
  const after = roll() < 0.5;
  // About four in ten rules answer with 503. Of the others, one in ten waits for 3.5 seconds and
  // the rest for less than 150 ms.
  if (roll() < 0.4) {
    return { path: pick(['/messages', '/v1/mailboxes$', '/v1/threads']), times: 1, after, status: 503 };
  }
  const delayMs = roll() < 0.1 ? 3500 : roll() * 150;
  return { method: 'GET', path: '/messages', times: 1, after, delayMs };
}

vi.setConfig({ testTimeout: 120_000 });
afterEach(disposeMailboxesSocket);
afterAll(() => service.close());

test.each([1, 2, 3, 4, 46, 565, 997])(
  'every list and open thread is the service’s after storm %i',
  async (seed) => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    vi.spyOn(console, 'error').mockImplementation(() => {});
    const dice = createDice(seed);
    const session = await startMailSession(service);
    await session.deliver({ folder: 'alice-travel', count: 65 });
    await session.connect();
    // Puts threads into the cache before the first gust, because expectOpenTruth compares only
    // what it finds there.
    await openThreads(session);
    // After each gust the lists must be right without waiting for the next one.
    for (let gust = 0; gust < 5; gust += 1) {
      for (let step = 0; step < 5; step += 1) {
        // The rule has to be set before the step, or it would miss the step's first request.
        await service.dev('POST', '/rules', makeTrouble(dice));
        // A step that returns a promise is awaited; others, such as openFolder, run on into the
        // next step.
        await dice.pick(dice.roll() < 0.5 ? STEPS : OWN_STEPS)(session, dice);
      }
      // A step may have broken the connection, so this waits until the service counts one socket
      // again.
      await eventually(async () =>
        expect((await service.dev('GET', '/state?user=u_alice')).body.sockets).toBe(1),
      );
      // From here on no rule delays or spoils an answer, so the reads that follow can succeed.
      await service.dev('DELETE', '/rules');
      await Promise.all(underWay);
      // Emptied so that the next gust waits only for its own changes.
      underWay = [];
      await session.settle();
      await eventually(() => expectTruth(session));
      await eventually(() => expectOpenTruth(session));
    }
  },
);
