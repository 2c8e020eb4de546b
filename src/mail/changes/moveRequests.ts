import type { MailboxRecord } from '@/mail/folders/types';
import type { MessageMoveRequest, MessageRow } from '@/mail/lists/types';
import { findMailboxByType } from '../folders/folderModel';
import type { KnownMessage, MessageName } from './types';

/** One request and the messages named by the user that it moves. */
export interface Move {
  messages: KnownMessage[];
  request: MessageMoveRequest;
  /** They bring every message back into the folder that it came from. */
  reverse: MessageMoveRequest[];
}

/** The messages of the threads that reach further than their row, by thread id. */
export type Conversations = ReadonlyMap<string, readonly MessageRow[]>;

interface MoveOptions {
  to: string;
  folders: readonly MailboxRecord[];
  isAlone: boolean;
  conversations: Conversations;
}

const toBatch = (messages: readonly MessageName[], mailbox?: string) =>
  messages.map(({ mailbox: own, id }) => ({
    mailbox: mailbox ?? own,
    uid: id,
    sourceMailbox: mailbox ?? own,
  }));

/** Back from where they all are now, folder by folder. */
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

/** The conversations of which the single messages have to be known before they move. */
export const getWideThreads = (messages: readonly KnownMessage[], isAlone: boolean): string[] =>
  isAlone
    ? []
    : [
        ...new Set(
          messages.flatMap(({ thread, threadSize = 1 }) => (thread && threadSize > 1 ? thread : [])),
        ),
      ];

/**
 * A row moves with its whole thread. What has no thread goes by its own id, and so do the user's answers in Sent: a thread
 * leaves those where they are and would send the received mail away instead.
 */
export function buildMoves(messages: readonly KnownMessage[], options: MoveOptions): Move[] {
  const { to, folders, isAlone, conversations } = options;
  const sent = findMailboxByType(folders, 'sent')?.id;
  const drafts = findMailboxByType(folders, 'drafts')?.id;
  const isAnswer = ({ mailbox, threadSize = 1 }: KnownMessage) => mailbox === sent && threadSize > 1;
  const movesAsThread = (message: KnownMessage) => !isAlone && Boolean(message.thread) && !isAnswer(message);
  const inThreads = messages.filter(movesAsThread);
  const single = messages.filter((message) => !movesAsThread(message));
  const moves: Move[] = [];

  if (inThreads.length > 0) {
    const threads = [...new Set(inThreads.map(({ thread }) => thread!))];
    const origins = new Set(inThreads.map(({ mailbox }) => mailbox));
    const moved = inThreads.flatMap<MessageName>((message) => {
      const conversation = conversations.get(message.thread!);
      return (
        conversation?.filter(({ mailbox }) => mailbox !== sent && mailbox !== drafts && mailbox !== to) ??
        message
      );
    });
    const isSimple = conversations.size === 0 && origins.size === 1;
    moves.push({
      messages: inThreads,
      request: { destination: to, threads },
      reverse: isSimple ? [{ destination: [...origins][0]!, threads }] : returnFrom(to, moved),
    });
  }
  if (single.length > 0) {
    const moved = single.flatMap<MessageName>((message) => {
      const conversation = isAlone ? undefined : conversations.get(message.thread ?? '');
      return conversation?.filter(({ mailbox }) => mailbox === message.mailbox) ?? message;
    });
    moves.push({
      messages: single,
      request: { destination: to, batch: toBatch(moved) },
      reverse: returnFrom(to, moved),
    });
  }
  return moves;
}
