import { ANEW } from '@/api/anew';
import type { MailboxRecord } from '@/mail/folders/types';
import type { MessageMoveRequest } from '@/mail/lists/types';
import { getFolderDisplayName } from '../../folders/folderModel';
import { mailboxApi } from '../../folders/mailboxApi';
import { messageApi } from '../../lists/messageApi';
import type { EmailListItem } from '../rows/emailListItem';
import type { ActionContext, ActionOrigin } from './actionContext';
import { buildMoves, getAnsweredThreads, type RowMove } from './moveRequests';
import { addUnseen, takeRows } from './shownRows';

export interface MoveWish {
  origin: ActionOrigin;
  rows: readonly EmailListItem[];
  destination: MailboxRecord;
  /** Whether unread rows raise the counter of the folder that they go to. */
  countsArrivals: boolean;
  /** Offers to undo the move before the service has answered. */
  isQuick: boolean;
}

const getMessageId = ({ id }: { id: number | string }) => Number(id);

/** Answers which rows the service refused to move. */
async function requestMoves(
  { dispatch }: ActionContext,
  moves: readonly { ids: number[]; request: MessageMoveRequest }[],
): Promise<number[]> {
  const outcomes = await Promise.all(
    moves.map(async ({ ids, request }) => {
      const { error } = await dispatch(messageApi.endpoints.moveMessage.initiate(request, { track: false }));
      return error ? ids : [];
    }),
  );
  return outcomes.flat();
}

/** A row of Sent stands for all of the user's answers in its thread. Only the service can name them, or fail to. */
async function findAnswers(
  { dispatch }: ActionContext,
  mailbox: string,
  threads: readonly string[],
): Promise<Map<string, number[]> | null> {
  const answers = new Map<string, number[]>();
  await Promise.all(
    threads.map(async (threadId) => {
      const { data } = await dispatch(messageApi.endpoints.getThreads.initiate({ threadId }, ANEW));
      const sent = data?.results.filter((message) => message.mailbox === mailbox);
      if (sent) answers.set(threadId, sent.map(getMessageId));
    }),
  );
  return answers.size === new Set(threads).size ? answers : null;
}

/** The requests go out before anything else can happen, unless there is something to find out first. */
async function startMoves(
  context: ActionContext,
  { origin: { folder, account }, rows, destination }: MoveWish,
): Promise<{ moves: RowMove[]; refused: number[] }> {
  const threads = getAnsweredThreads(rows, folder);
  const answers = threads.length > 0 ? await findAnswers(context, folder.id, threads) : new Map();
  if (!answers || !account.isCurrent()) return { moves: [], refused: rows.map(getMessageId) };
  const moves = buildMoves(rows, folder, destination, answers);
  return { moves, refused: await requestMoves(context, moves) };
}

/** Reads the folders' counters and the list that the rows came back to, which keeps what was scrolled to. */
async function refreshOrigin({ dispatch }: ActionContext, { folder, query }: ActionOrigin): Promise<void> {
  await dispatch(mailboxApi.endpoints.refreshMailboxes.initiate(undefined, { track: false }));
  const request = { mailbox: folder.id, params: query, preserveLoadedResults: true };
  await dispatch(messageApi.endpoints.refreshMessages.initiate(request, { track: false }));
}

/**
 * Moves rows to another folder: they leave the list at once, and an undo is offered. Rows that the service refuses to
 * move come back with an error, which also takes the undo away.
 */
export async function moveRows(context: ActionContext, wish: MoveWish): Promise<void> {
  const { origin, rows, destination, countsArrivals, isQuick } = wish;
  const { account, folder } = origin;
  const unread = new Set(rows.filter(({ isRead }) => !isRead).map(getMessageId));
  const all = rows.map(getMessageId);

  const count = (ids: readonly number[], sign: 1 | -1) => {
    const unseen = sign * ids.filter((id) => unread.has(id)).length;
    addUnseen(context, folder.id, -unseen);
    if (countsArrivals) addUnseen(context, destination.id, unseen);
  };
  const take = (ids: number[]) => {
    const returnRows = takeRows(context, origin, ids);
    count(ids, 1);
    return (returning: readonly number[]) => {
      returnRows(returning);
      count(returning, -1);
    };
  };
  const reportFailure = () => {
    context.getHaptics().triggerError();
    context.showError(rows.length > 1 ? 'Failed to move messages' : 'Failed to move message');
  };

  const putBack = take(all);
  const answer = startMoves(context, wish);
  let isUndone = false;
  let isRefused = false;

  const undo = async () => {
    context.getHaptics().triggerLight();
    if (isRefused || !account.isCurrent()) return;
    isUndone = true;
    putBack(all);
    const { moves, refused } = await answer;
    const gone = moves.filter(({ ids }) => !ids.some((id) => refused.includes(id)));
    if (gone.length === 0 || !account.isCurrent()) return;
    const reversal = gone.map(({ ids, reverse }) => ({ ids, request: reverse }));
    const kept = await requestMoves(context, reversal);
    if (!account.isCurrent()) return;
    if (kept.length > 0) {
      // They stay in the other folder: the list must not say otherwise.
      take(kept);
      reportFailure();
    }
    await refreshOrigin(context, origin);
  };
  const offerUndo = () =>
    context.offerUndo({
      title: `Moved to ${getFolderDisplayName(destination.name)}`,
      showTimer: false,
      onUndo: undo,
    });

  const offer = isQuick ? offerUndo() : undefined;
  const { refused } = await answer;
  if (!account.isCurrent() || isUndone) return;
  if (refused.length === 0) {
    if (!isQuick) offerUndo();
    return;
  }
  isRefused = true;
  putBack(refused);
  offer?.withdraw();
  reportFailure();
}
