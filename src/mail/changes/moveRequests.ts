import { findMailboxByType } from '@/mail/folders/folderModel';
import type { MailboxRecord } from '@/mail/folders/types';
import type { MessageMoveRequest } from '@/mail/lists/types';
import type { MessageRow } from '@/mail/records';
import type { KnownMessage, MessageName } from './types';

/** One request and the messages named by the user that it moves. */
export interface Move {
  messages: KnownMessage[];
  request: MessageMoveRequest;
  /** The requests that return every message to the folder that it came from. */
  reverse: MessageMoveRequest[];
}

/** By thread id: all messages of threads that have more of them than their row shows. */
export type Conversations = ReadonlyMap<string, readonly MessageRow[]>;

const toBatch = (messages: readonly MessageName[], mailbox?: string) =>
  messages.map(({ mailbox: own, id }) => ({
    mailbox: mailbox ?? own,
    uid: id,
    sourceMailbox: mailbox ?? own,
  }));

/** Moves the messages from the folder where they all lie now to their former folders. */
function returnFrom(to: string, messages: readonly MessageName[]): MessageMoveRequest[] {
  const origins = [...new Set(messages.map(({ mailbox }) => mailbox))].filter((mailbox) => mailbox !== to);
  return origins.map((origin) => ({
    destination: origin,
    batch: toBatch(
      messages.filter(({ mailbox }) => mailbox === origin),
      to,
    ),
  }));
}

/** Threads whose single messages must be known before they move: Undo returns each to its own folder. */
export const getWideThreads = (messages: readonly KnownMessage[], isAlone: boolean): string[] =>
  isAlone
    ? []
    : [
        ...new Set(
          messages.flatMap(({ thread, threadSize = 1 }) => (thread && threadSize > 1 ? thread : [])),
        ),
      ];

interface Extent {
  to: string;
  folders: readonly MailboxRecord[];
  isAlone: boolean;
}

/** Messages of a thread stay in these folders when it moves. */
const getStayingFolders = ({ to, folders }: Extent) => [
  to,
  findMailboxByType(folders, 'sent')?.id,
  findMailboxByType(folders, 'drafts')?.id,
];

/** A row of Sent Mail that stands for a thread. Moving a thread leaves the messages of Sent Mail where they are. */
const isAnswer = ({ mailbox, threadSize = 1 }: KnownMessage, folders: readonly MailboxRecord[]) =>
  threadSize > 1 && findMailboxByType(folders, 'sent')?.id === mailbox;

/**
 * The messages that move together with this one: those of its thread that are known, except sent messages, drafts and
 * messages that are there already.
 */
export function findMoved(
  message: KnownMessage,
  conversation: readonly MessageRow[] | undefined,
  extent: Extent,
): MessageName[] {
  if (extent.isAlone || !conversation) return [message];
  const staying = getStayingFolders(extent);
  const moved = isAnswer(message, extent.folders)
    ? conversation.filter(({ mailbox }) => mailbox === message.mailbox)
    : conversation.filter(({ mailbox }) => !staying.includes(mailbox));
  // A reply that has just arrived is in the list before the thread is read again.
  const isKnown = moved.length > 0 && conversation.some(({ id }) => id === message.id);
  return isKnown ? moved : [message, ...moved];
}

/**
 * A row moves with its whole thread. Messages without a thread are named by their id. So are the user's answers in Sent
 * Mail: a request for their thread would move the received messages instead. And so are the messages of a thread that
 * has grown since the user moved it, as `rows` show: what has arrived while Undo was offered must not leave unseen.
 */
export function buildMoves(
  messages: readonly KnownMessage[],
  conversations: Conversations,
  extent: Extent,
  rows: readonly MessageRow[],
): Move[] {
  const { to, folders, isAlone } = extent;
  const staying = getStayingFolders(extent);
  const hasGrown = (message: KnownMessage) => {
    const conversation = conversations.get(message.thread ?? '');
    // Only the service knows the other messages of this thread.
    if (!conversation && (message.threadSize ?? 1) > 1) return false;
    const moved = findMoved(message, conversation, extent);
    return rows.some(
      ({ thread, mailbox, id }) =>
        thread === message.thread &&
        !staying.includes(mailbox) &&
        !moved.some((one) => one.mailbox === mailbox && one.id === id),
    );
  };
  const movesAsThread = (message: KnownMessage) =>
    !isAlone && Boolean(message.thread) && !isAnswer(message, folders) && !hasGrown(message);
  const expand = (named: readonly KnownMessage[]) =>
    named.flatMap((message) => findMoved(message, conversations.get(message.thread ?? ''), extent));
  const inThreads = messages.filter(movesAsThread);
  const single = messages.filter((message) => !movesAsThread(message));
  const moves: Move[] = [];
  if (inThreads.length > 0) {
    const threads = [...new Set(inThreads.map(({ thread }) => thread!))];
    const origins = new Set(inThreads.map(({ mailbox }) => mailbox));
    const isSimple = conversations.size === 0 && origins.size === 1;
    moves.push({
      messages: inThreads,
      request: { destination: to, threads },
      reverse: isSimple ? [{ destination: [...origins][0]!, threads }] : returnFrom(to, expand(inThreads)),
    });
  }
  if (single.length > 0) {
    const moved = expand(single);
    moves.push({
      messages: single,
      request: { destination: to, batch: toBatch(moved) },
      reverse: returnFrom(to, moved),
    });
  }
  return moves;
}
