import { beforeAccountChange } from '@/accounts/accountChange';
import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { getCachedRows, getCachedThreads } from '@/mail/lists/cachedMail';
import { messageApi } from '@/mail/lists/messageApi';
import { selectCurrentListQuery } from '@/mail/lists/messageListSelectors';
import type { MessageMoveRequest } from '@/mail/lists/types';
import { getAppState, onAppStateChange } from '@/platform/appState';
import type { StoreAccess } from '@/store/state';
import { buildMoves, type Conversations, findMoved, getWideThreads, type Move } from './moveRequests';
import { type Answer, createPendingChange, isInFolder } from './pendingChange';
import { addUnseen, countByFolder, takeMessages } from './places';
import { loseForGood } from './received';
import type { KnownMessage, MoveWish, PendingChange } from './types';

/** Messages leave their lists at once, and the folders' unread counters follow them. */
export function moveMessages(
  store: StoreAccess,
  messages: readonly KnownMessage[],
  { to, isAlone = false, countsArrivals = true }: MoveWish,
): PendingChange {
  const { getState } = store;
  const query = selectCurrentListQuery(getState());
  const getExtent = () => ({ to: to.id, folders: getState().mailbox.data, isAlone });
  const whenConversationsAreKnown = askForConversations(store, getWideThreads(messages, isAlone));
  const mover = createMover(store);

  const run = async (conversations: Conversations, account: AccountGuard): Promise<Answer> => {
    const rows = [getState().message.data.results, ...getCachedRows(getState())].flat();
    const moves = buildMoves(messages, conversations, getExtent(), rows);
    const sent = await Promise.all(moves.map(mover.send));
    const pick = (...outcomes: Outcome[]) => sent.filter(({ outcome }) => outcomes.includes(outcome));
    const refused = pick('refused', 'unknown').flatMap((move) => move.messages);
    const made = pick('made', 'unknown');
    const gone = pick('late').flatMap((move) => move.messages);
    const isLate = gone.length > 0;
    if (isLate && account.isCurrent()) {
      loseForGood(
        store,
        gone.map(({ mailbox, id }) => ({ mailbox, uid: id })),
      );
    }
    // When a single message leaves its thread, another one of the thread appears in the list.
    const leavesOthers = isAlone && messages.some(({ threadSize = 1 }) => threadSize > 1);
    if (leavesOthers && account.isCurrent()) void refreshOrigins(store, made, query);
    if (made.length === 0) return { refused, isLate };
    return { refused, isLate, reverse: async () => (await Promise.all(made.map(mover.takeBack))).flat() };
  };

  const count = (moved: readonly KnownMessage[], sign: 1 | -1) => {
    for (const [mailbox, unseen] of countByFolder(moved.filter(({ seen }) => !seen))) {
      addUnseen(store, mailbox, -sign * unseen);
      if (countsArrivals) addUnseen(store, to.id, sign * unseen);
    }
  };

  const threadViews = getCachedThreads(getState());
  const findThread = ({ thread }: KnownMessage) =>
    threadViews.find(({ originalArgs }) => originalArgs.threadId === thread)?.data.results;
  const companions = new Map(
    messages.map((message) => [message, findMoved(message, findThread(message), getExtent())]),
  );
  const name = (named: readonly KnownMessage[]) =>
    named.flatMap((message) => companions.get(message) ?? message);

  return createPendingChange(store, messages, {
    to: to.id,
    name,
    show: (moved) => {
      const putBack = takeMessages(store, name(moved), to.id);
      count(moved, 1);
      return (returning) => {
        putBack(name(returning));
        count(returning, -1);
      };
    },
    send: (account) =>
      new Promise((resolve) => {
        whenConversationsAreKnown((conversations) =>
          resolve(conversations ? run(conversations, account) : { refused: messages }),
        );
      }),
  });
}

/** The lists hold one row for a thread; the service names its single messages. Null when it doesn't answer. */
async function readConversations(
  { dispatch }: StoreAccess,
  threads: readonly string[],
): Promise<Conversations | null> {
  const read = async (threadId: string) => {
    const { data, isSuccess } = await dispatch(
      messageApi.endpoints.getThreads.initiate({ threadId }, ASK_SERVICE),
    );
    return isSuccess ? ([threadId, data.results] as const) : undefined;
  };
  const conversations = await Promise.all(threads.map(read));
  const known = conversations.filter((entry) => entry !== undefined);
  return known.length === threads.length ? new Map(known) : null;
}

/**
 * Asks for the threads' messages at once, because the move may have to be sent in a hurry. Waiting callers get the
 * answer, or null. When the account or the application leaves the screen, the move is sent without it: Undo is over
 * then, and the application may end.
 */
function askForConversations(store: StoreAccess, threads: readonly string[]) {
  let known: Conversations | null | undefined = threads.length > 0 ? undefined : new Map();
  const reading = readConversations(store, threads).then((conversations) => {
    known = conversations;
  });
  return (begin: (conversations: Conversations | null) => void): void => {
    let hasBegun = false;
    const stops: (() => void)[] = [];
    const beginOnce = () => {
      if (hasBegun) return;
      hasBegun = true;
      for (const stop of stops) stop();
      begin(known === undefined ? new Map() : known);
    };
    if (known === undefined && getAppState() !== 'background') {
      stops.push(
        beforeAccountChange(beginOnce),
        onAppStateChange((state) => state === 'background' && beginOnce()),
      );
      void reading.then(beginOnce);
    } else {
      beginOnce();
    }
  };
}

/**
 * `unknown`: the answer was lost, and the service may have made the move. `late`: another device has deleted the
 * messages or moved them elsewhere.
 */
type Outcome = 'made' | 'unknown' | 'refused' | 'late';

interface SentMove extends Move {
  outcome: Outcome;
}

/** Sends moves for the account that is on screen now, also after another one has taken the screen. */
function createMover(store: StoreAccess) {
  const { getState, dispatch } = store;
  const account = guardAccount(getState);
  const owner = getState().user.activeUserId;

  const request = async (move: MessageMoveRequest) => {
    const { moveMessage } = messageApi.endpoints;
    const { error } = await dispatch(moveMessage.initiate({ ...move, owner }, { track: false }));
    return error as ApiError | undefined;
  };

  /** One message tells: the service moves all of them or none. */
  const judge = async ({ messages, request: { destination } }: Move, error: ApiError): Promise<Outcome> => {
    const message = messages[0]!;
    const isIn = (mailbox: string) => isInFolder(store, account, { mailbox, id: message.id });
    if (isOutage(error)) return (await isIn(message.mailbox)) === false ? 'made' : 'unknown';
    if (error.status !== 404) return 'refused';
    // The network may repeat the request: the second one doesn't find the messages in their old folder.
    if (await isIn(destination)) return 'made';
    return (await isIn(message.mailbox)) === false ? 'late' : 'refused';
  };

  return {
    async send(move: Move): Promise<SentMove> {
      const error = await request(move.request);
      return { ...move, outcome: error ? await judge(move, error) : 'made' };
    },
    /** Returns the messages that the service didn't move back. */
    async takeBack({ messages, reverse, outcome }: SentMove): Promise<readonly KnownMessage[]> {
      const errors = await Promise.all(reverse.map(request));
      // After a lost answer a refusal can mean that the message never left its folder.
      const isBack = errors.every((error) => !error || (outcome === 'unknown' && !isOutage(error)));
      return isBack ? [] : messages;
    },
  };
}

/** Reads the folders' counters and the lists that have lost messages, as far as they were scrolled. */
async function refreshOrigins(
  { dispatch }: StoreAccess,
  moves: readonly Move[],
  params: string,
): Promise<void> {
  await dispatch(mailboxApi.endpoints.refreshMailboxes.initiate(undefined, { track: false }));
  const origins = new Set(moves.flatMap((move) => move.messages.map(({ mailbox }) => mailbox)));
  for (const mailbox of origins) {
    const list = { mailbox, params, preserveLoadedResults: true };
    await dispatch(messageApi.endpoints.refreshMessages.initiate(list, { track: false }));
  }
}
