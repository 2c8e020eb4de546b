import type { MailboxRecord } from '@/mail/folders/types';
import type { MessageMoveRequest } from '@/mail/lists/types';
import { isMailboxType } from '../../folders/folderModel';
import type { EmailListItem } from '../rows/emailListItem';

type Row = Pick<EmailListItem, 'id' | 'threadId' | 'threadSize'>;

/** One request and the rows that it moves. */
export interface RowMove {
  ids: number[];
  request: MessageMoveRequest;
  /** Brings them back. */
  reverse: MessageMoveRequest;
}

/**
 * A row moves with its whole thread. Rows without a thread go by their own ids, and so do the user's answers in Sent: a
 * thread leaves those where they are and would send the received mail away instead.
 */
function movesAsThread({ threadId, threadSize = 1 }: Row, isSentFolder: boolean): boolean {
  return Boolean(threadId) && !(isSentFolder && threadSize > 1);
}

/** The threads of which the answers have to be named one by one. */
export const getAnsweredThreads = (rows: readonly Row[], from: MailboxRecord): string[] =>
  isMailboxType(from, 'sent')
    ? rows.flatMap((row) => (row.threadId && !movesAsThread(row, true) ? row.threadId : []))
    : [];

/** `answers` holds the user's messages in those threads. */
export function buildMoves(
  rows: readonly Row[],
  from: MailboxRecord,
  to: MailboxRecord,
  answers: ReadonlyMap<string, number[]>,
): RowMove[] {
  const isSentFolder = isMailboxType(from, 'sent');
  const inThreads = rows.filter((row) => movesAsThread(row, isSentFolder));
  const single = rows.filter((row) => !movesAsThread(row, isSentFolder));
  const moves: RowMove[] = [];
  if (inThreads.length > 0) {
    const threads = [...new Set(inThreads.map((row) => row.threadId!))];
    moves.push({
      ids: inThreads.map(({ id }) => Number(id)),
      request: { destination: to.id, threads },
      reverse: { destination: from.id, threads },
    });
  }
  if (single.length > 0) {
    const uids = single.flatMap(({ id, threadId = '' }) => answers.get(threadId) ?? Number(id));
    const batchIn = (mailbox: string) => uids.map((uid) => ({ mailbox, uid, sourceMailbox: mailbox }));
    moves.push({
      ids: single.map(({ id }) => Number(id)),
      request: { destination: to.id, batch: batchIn(from.id) },
      reverse: { destination: from.id, batch: batchIn(to.id) },
    });
  }
  return moves;
}
