import type { AccountGuard } from '@/accounts/accountGuard';
import { ANEW } from '@/api/anew';
import type { MessageMoveRequest } from '@/mail/lists/types';
import type { StoreAccess } from '@/store/state';
import { mailboxApi } from '../folders/mailboxApi';
import { messageApi } from '../lists/messageApi';
import { selectCurrentListQuery } from '../lists/messageListSelectors';
import { buildMoves, type Conversations, getWideThreads, type Move } from './moveRequests';
import { type Answer, createPendingChange } from './pendingChange';
import { takeMessages } from './places';
import type { KnownMessage, MoveWish, PendingChange } from './types';
import { addUnseen, countByFolder } from './unseenCounters';

/** Only the service can name the single messages of threads, or fail to. */
async function readConversations(
  { dispatch }: StoreAccess,
  threads: readonly string[],
): Promise<Conversations | null> {
  const read = async (threadId: string) => {
    const { data } = await dispatch(messageApi.endpoints.getThreads.initiate({ threadId }, ANEW));
    return data && ([threadId, data.results] as const);
  };
  const conversations = await Promise.all(threads.map(read));
  const known = conversations.filter((entry) => entry !== undefined);
  return known.length === threads.length ? new Map(known) : null;
}

async function request({ dispatch }: StoreAccess, move: MessageMoveRequest): Promise<boolean> {
  const { error } = await dispatch(messageApi.endpoints.moveMessage.initiate(move, { track: false }));
  return !error;
}

/** Answers whose requests failed. */
async function runMoves(
  moves: readonly Move[],
  run: (move: Move) => Promise<boolean>,
): Promise<KnownMessage[]> {
  const outcomes = await Promise.all(moves.map(async (move) => ((await run(move)) ? [] : move.messages)));
  return outcomes.flat();
}

/** Messages leave their lists at once, and the folders' unread counters follow them. */
export function moveMessages(
  store: StoreAccess,
  messages: readonly KnownMessage[],
  { to, isAlone = false, countsArrivals = true }: MoveWish,
): PendingChange {
  const { getState, dispatch } = store;
  const query = selectCurrentListQuery(getState());

  const count = (moved: readonly KnownMessage[], sign: 1 | -1) => {
    for (const [mailbox, unseen] of countByFolder(moved.filter(({ seen }) => !seen))) {
      addUnseen(store, mailbox, -sign * unseen);
      if (countsArrivals) addUnseen(store, to.id, sign * unseen);
    }
  };

  /** The folders' counters and the lists that the messages came back to, which keep what was scrolled to. */
  const refreshOrigins = async (moves: readonly Move[]) => {
    await dispatch(mailboxApi.endpoints.refreshMailboxes.initiate(undefined, { track: false }));
    const origins = new Set(moves.flatMap((move) => move.messages.map(({ mailbox }) => mailbox)));
    for (const mailbox of origins) {
      const list = { mailbox, params: query, preserveLoadedResults: true };
      await dispatch(messageApi.endpoints.refreshMessages.initiate(list, { track: false }));
    }
  };

  /** The requests go out before anything else can happen, unless there is something to find out first. */
  const send = async (account: AccountGuard): Promise<Answer> => {
    const threads = getWideThreads(messages, isAlone);
    const conversations = threads.length > 0 ? await readConversations(store, threads) : new Map();
    if (!conversations || !account.isCurrent()) return { refused: messages };
    const folders = getState().mailbox.data;
    const moves = buildMoves(messages, { to: to.id, folders, isAlone, conversations });
    const refused = await runMoves(moves, (move) => request(store, move.request));
    const done = moves.filter((move) => !move.messages.some((message) => refused.includes(message)));
    // Another message of the thread takes the place of one that has gone alone.
    const leavesOthers = isAlone && messages.some(({ threadSize = 1 }) => threadSize > 1);
    if (leavesOthers && account.isCurrent()) void refreshOrigins(done);
    const reverse = async () => {
      const kept = await runMoves(done, async (move) => {
        const outcomes = await Promise.all(move.reverse.map((back) => request(store, back)));
        return outcomes.every(Boolean);
      });
      if (account.isCurrent() && kept.length < messages.length) void refreshOrigins(done);
      return kept;
    };
    return done.length > 0 ? { refused, reverse } : { refused };
  };

  return createPendingChange(store, messages, {
    show: (moved) => {
      const putBack = takeMessages(store, moved, to.id);
      count(moved, 1);
      return (returning) => {
        putBack(returning);
        count(returning, -1);
      };
    },
    send,
  });
}
