import { beforeAccountChange } from '@/accounts/accountChange';
import type { AccountGuard } from '@/accounts/accountGuard';
import { ANEW } from '@/api/anew';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { MessageMoveRequest } from '@/mail/lists/types';
import type { StoreAccess } from '@/store/state';
import { mailboxApi } from '../folders/mailboxApi';
import { getCachedThreads } from '../lists/cachedMessages';
import { messageApi } from '../lists/messageApi';
import { selectCurrentListQuery } from '../lists/messageListSelectors';
import { buildMoves, type Conversations, findMoved, getWideThreads, type Move } from './moveRequests';
import { type Answer, createPendingChange } from './pendingChange';
import { addUnseen, countByFolder, takeMessages } from './places';
import type { KnownMessage, MoveWish, PendingChange } from './types';

/** Only the service can name the single messages of threads, or fail to. */
async function readConversations(
  { dispatch }: StoreAccess,
  threads: readonly string[],
): Promise<Conversations | null> {
  const read = async (threadId: string) => {
    const { data, isSuccess } = await dispatch(messageApi.endpoints.getThreads.initiate({ threadId }, ANEW));
    return isSuccess ? ([threadId, data.results] as const) : undefined;
  };
  const conversations = await Promise.all(threads.map(read));
  const known = conversations.filter((entry) => entry !== undefined);
  return known.length === threads.length ? new Map(known) : null;
}

/** Without the service's word a move may have been made all the same. */
type Outcome = 'made' | 'unknown' | 'refused';

/** Messages leave their lists at once, and the folders' unread counters follow them. */
export function moveMessages(
  store: StoreAccess,
  messages: readonly KnownMessage[],
  { to, isAlone = false, countsArrivals = true }: MoveWish,
): PendingChange {
  const { getState, dispatch } = store;
  const query = selectCurrentListQuery(getState());
  const owner = getState().user.activeUserId;

  const request = async (move: MessageMoveRequest): Promise<Outcome> => {
    const { moveMessage } = messageApi.endpoints;
    const { error } = await dispatch(moveMessage.initiate({ ...move, owner }, { track: false }));
    if (!error) return 'made';
    return isOutage(error as ApiError) ? 'unknown' : 'refused';
  };

  const count = (moved: readonly KnownMessage[], sign: 1 | -1) => {
    for (const [mailbox, unseen] of countByFolder(moved.filter(({ seen }) => !seen))) {
      addUnseen(store, mailbox, -sign * unseen);
      if (countsArrivals) addUnseen(store, to.id, sign * unseen);
    }
  };

  /** The folders' counters and the lists that have lost messages, which keep what was scrolled to. */
  const refreshOrigins = async (moves: readonly Move[]) => {
    await dispatch(mailboxApi.endpoints.refreshMailboxes.initiate(undefined, { track: false }));
    const origins = new Set(moves.flatMap((move) => move.messages.map(({ mailbox }) => mailbox)));
    for (const mailbox of origins) {
      const list = { mailbox, params: query, preserveLoadedResults: true };
      await dispatch(messageApi.endpoints.refreshMessages.initiate(list, { track: false }));
    }
  };

  const getExtent = () => ({ to: to.id, folders: getState().mailbox.data, isAlone });
  const run = async (conversations: Conversations, account: AccountGuard): Promise<Answer> => {
    const moves = buildMoves(messages, conversations, getExtent());
    const outcomes = await Promise.all(moves.map((move) => request(move.request)));
    const refused = moves.flatMap((move, index) => (outcomes[index] === 'made' ? [] : move.messages));
    const done = moves.filter((_move, index) => outcomes[index] !== 'refused');
    // Another message of the thread takes the place of one that has gone alone.
    const leavesOthers = isAlone && messages.some(({ threadSize = 1 }) => threadSize > 1);
    if (leavesOthers && account.isCurrent()) void refreshOrigins(done);
    const reverse = async () => {
      const returns = done.map(async (move) => {
        const ways = await Promise.all(move.reverse.map(request));
        // What may never have left is not there to be moved back.
        const mayHaveStayed = outcomes[moves.indexOf(move)] === 'unknown';
        const isBack = ways.every((way) => way === 'made' || (mayHaveStayed && way === 'refused'));
        return isBack ? [] : move.messages;
      });
      return (await Promise.all(returns)).flat();
    };
    return done.length > 0 ? { refused, reverse } : { refused };
  };

  // Begun with the change: at its end there may be no time for questions.
  const threads = getWideThreads(messages, isAlone);
  const reading = threads.length > 0 ? readConversations(store, threads) : undefined;
  let conversations: Conversations | null | undefined = reading ? undefined : new Map();
  void reading?.then((found) => {
    conversations = found;
  });

  const send = (account: AccountGuard) =>
    new Promise<Answer>((resolve) => {
      let hasBegun = false;
      const begin = () => {
        if (hasBegun) return;
        hasBegun = true;
        stopListening();
        if (conversations === null) resolve({ refused: messages });
        // Without an answer the moves go out all the same: nobody can undo them once the account has left.
        else resolve(run(conversations ?? new Map(), account));
      };
      const stopListening = beforeAccountChange(begin);
      if (conversations === undefined) void reading?.then(begin);
      else begin();
    });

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
    send,
  });
}
