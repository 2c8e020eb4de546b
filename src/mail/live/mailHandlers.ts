import { guardAccount } from '@/accounts/accountGuard';
import {
  findThread,
  loseForGood,
  loseMessages,
  loseThreads,
  type MessageUpdates,
  receiveMessage,
  receiveStarOff,
  receiveThreadSeen,
  receiveUpdates,
  showOnOpenMessages,
} from '@/mail/changes/received';
import { findMailboxByType, isMailboxType } from '@/mail/folders/folderModel';
import { getCachedLists } from '@/mail/lists/cachedMail';
import { belongsToThreads, mayAdmitRows, mayReplaceRows, namesMessage } from '@/mail/lists/listChanges';
import { whenListsAreRead } from '@/mail/lists/listReadings';
import { syncCurrentListToCache } from '@/mail/lists/messageCacheSync';
import { isMessageCreatedRelevantToCurrentMailbox } from '@/mail/lists/messageList';
import { type MovedMessageRef, messageActions } from '@/mail/lists/messageSlice';
import type { MessageUpdateRef } from '@/mail/lists/types';
import type { MessageRow } from '@/mail/records';
import type { Reader } from '@/mail/records/readers';
import { readRow } from '@/mail/records/readMail';
import { transformTemplateMessages } from '@/mail/systemMessages/systemMessages';
import type { StoreAccess } from '@/store/state';
import { announceCreatedMessage } from './createdMessages';
import { readDeletion, readMoves, readThreadDeletion, readThreadSeen, readUpdate } from './mailEvents';
import type { MailRefresh } from './mailRefresh';
import { createMoveFollower } from './movedMessages';

/**
 * Handlers for the service's mail events. Each changes the list on screen and every cache that shows the same messages.
 * What an event doesn't tell, such as which message now represents a thread, is read from the service.
 */
export function createMailHandlers(store: StoreAccess, refresh: MailRefresh) {
  const { dispatch, getState } = store;
  const followMoves = createMoveFollower(store, refresh.refreshWholeList);

  const markStale = (mailboxIds: string[]) => {
    const selectedId = getState().mailbox.selected?.id;
    const others = mailboxIds.filter((id) => id !== selectedId);
    if (others.length > 0) dispatch(messageActions.markMailboxesStale(others));
  };

  /** Whether the folder on screen has such a row under any filter. */
  const isListed = (test: (row: MessageRow) => boolean) => {
    const state = getState();
    const lists = getCachedLists(state, state.mailbox.selected?.id).map(({ data }) => data.results);
    return [...new Set([state.message.data.results, ...lists])].some((rows) => rows.some(test));
  };

  /**
   * An answer that is under way may be older than the event and would undo it. The event is applied to that list again
   * when it has arrived.
   * An event that can't be read still says that something has changed.
   */
  const alsoToListsUnderWay =
    <Payload>(read: Reader<Payload>, handle: (payload: Payload) => unknown) =>
    (sent: unknown): void => {
      const payload = read(sent);
      if (payload === undefined) {
        refresh.refreshEverything();
        return;
      }
      const reading = whenListsAreRead();
      const guard = guardAccount(getState);
      handle(payload);
      void reading?.then(() => guard.isCurrent() && handle(payload));
    };

  const handleMessage = (delivered: MessageRow) => {
    announceCreatedMessage(delivered);
    const [message = delivered] = transformTemplateMessages([delivered]);
    const { mailbox, message: list, alias } = getState();
    const { selected } = mailbox;
    if (!selected) return;
    const isDrafts = isMailboxType(selected, 'drafts');
    const isPlainView = !isDrafts && !list.search && !alias.selected && list.dataMailboxId === selected.id;
    if (isPlainView) {
      dispatch(
        messageActions.addIncomingMessage({ message, currentMailboxId: selected.id, filter: list.filter }),
      );
      syncCurrentListToCache(store);
    } else if (
      isDrafts
        ? message.mailbox === selected.id
        : isMessageCreatedRelevantToCurrentMailbox(message, list.data.results, selected.id)
    ) {
      refresh.refreshCurrentList();
    }
    receiveMessage(store, message);
    markStale([message.mailbox]);
    refresh.scheduleMailboxRefresh();
  };

  /**
   * Rows show how many messages their thread has in all folders, and whether any has a star. After a deletion only the
   * service knows that, and also the thread of a message that isn't listed. The row of a draft counts no others.
   */
  const recountThread = (deleted: { mailbox: string; uid: number }) => {
    const state = getState();
    if (findMailboxByType(state.mailbox.data, 'drafts')?.id === deleted.mailbox) return;
    const thread = findThread(store, deleted);
    const isInThread = thread === undefined ? () => true : belongsToThreads([thread]);
    const isConcerned = (row: MessageRow) =>
      (row.isDraft ? row.flagged === true : (row.threadSize ?? 1) > 1) && isInThread(row);
    if (isListed(isConcerned)) refresh.refreshWholeList();
    const lists = getCachedLists(state).filter(({ data }) => data.results.some(isConcerned));
    markStale(lists.map(({ originalArgs }) => originalArgs.mailbox));
  };

  const moveMessages = ({ messages }: { messages: MovedMessageRef[] }) => {
    const { selected } = getState().mailbox;
    if (!selected) return;
    const sources = messages.map(({ sourceMailbox, sourceUid }) => ({
      mailbox: sourceMailbox,
      uid: sourceUid,
    }));
    const isGone = namesMessage(sources);
    // Sending moves the letter out of Drafts, and its row has left the list before this event arrives.
    const mayLeaveOthers =
      (isMailboxType(selected, 'sent') && sources.some(({ mailbox }) => mailbox === selected.id)) ||
      isListed((row) => isGone(row) && (row.threadSize ?? 1) > messages.length);
    loseMessages(store, sources);
    markStale(sources.map((source) => source.mailbox));
    if (mayLeaveOthers) refresh.refreshWholeList();
    refresh.scheduleMailboxRefresh();
    void followMoves(messages.map(({ destMailbox }) => destMailbox));
  };

  const deleteMessage = (deleted: { mailbox: string; uid: number }) => {
    const { selected } = getState().mailbox;
    if (!selected) return;
    const isDeleted = namesMessage([deleted]);
    recountThread(deleted);
    const mayLeaveOthers =
      (deleted.mailbox === selected.id && isMailboxType(selected, 'drafts')) ||
      isListed((row) => isDeleted(row) && (row.threadSize ?? 1) > 1);
    loseForGood(store, [deleted]);
    markStale([deleted.mailbox]);
    if (mayLeaveOthers) refresh.refreshWholeList();
    refresh.scheduleMailboxRefresh();
  };

  /** A draft that answers no message has no thread to ask for. */
  const isLoneDraft = (ref: MessageUpdateRef) => {
    const isInThread = belongsToThreads([ref.thread]);
    const rows = getCachedLists(getState()).flatMap(({ data }) => data.results.filter(isInThread));
    const isNamed = namesMessage([ref]);
    return rows.length > 0 && rows.every((row) => isNamed(row) && row.isDraft && row.draftIds?.length === 1);
  };

  const updateMessages = async ({
    messages,
    updates,
  }: {
    messages: MessageUpdateRef[];
    updates: MessageUpdates;
  }) => {
    const { mailbox, message: list } = getState();
    if (!mailbox.selected) return;
    const mailboxId = mailbox.selected.id;
    const isShown = (ref: MessageUpdateRef) => list.data.results.some(namesMessage([ref]));
    // A thread's row shows the star of any of its messages.
    const mayJoin = (ref: MessageUpdateRef) =>
      !isShown(ref) && (ref.mailbox === mailboxId || updates.flagged !== undefined);
    const hasNewRows = mayAdmitRows(list.filter, updates) && messages.some(mayJoin);
    if (hasNewRows || mayReplaceRows(list.data, namesMessage(messages), updates, list.filter)) {
      refresh.refreshWholeList();
    }

    const [first] = messages;
    if (first?.thread && messages.length === 1 && updates.flagged === false && !isLoneDraft(first)) {
      // Another message of the thread may still have its star, which only the service knows.
      const guard = guardAccount(getState);
      const { flagged: _, ...others } = updates;
      receiveUpdates(store, messages, others);
      showOnOpenMessages(store, messages, updates);
      markStale([first.mailbox]);
      const isKnown = await receiveStarOff(store, messages);
      if (!guard.isCurrent()) return;
      if (!isKnown) refresh.refreshWholeList();
    } else {
      receiveUpdates(store, messages, updates);
    }
    refresh.scheduleMailboxRefresh();
  };

  const deleteThreads = ({ threads }: { threads: string[] }) => {
    loseThreads(store, threads);
    refresh.scheduleMailboxRefresh();
  };

  const markThreadSeen = ({ threadId, value }: { threadId: string; value: boolean }) => {
    const { filter, data } = getState().message;
    const isInThread = belongsToThreads([threadId]);
    // A row that stands for several messages can be replaced by a newer one of them.
    const isShown = data.results.some((row) => isInThread(row) && (row.threadSize ?? 1) === 1);
    if (!isShown && mayAdmitRows(filter, { seen: value })) refresh.refreshWholeList();
    receiveThreadSeen(store, threadId, value);
    refresh.scheduleMailboxRefresh();
  };

  return {
    'message.created': alsoToListsUnderWay(readRow, handleMessage),
    'message.moved': alsoToListsUnderWay(readMoves, moveMessages),
    'message.deleted': alsoToListsUnderWay(readDeletion, deleteMessage),
    'message.updated': alsoToListsUnderWay(readUpdate, updateMessages),
    'thread.deleted': alsoToListsUnderWay(readThreadDeletion, deleteThreads),
    'thread.seen': alsoToListsUnderWay(readThreadSeen, markThreadSeen),
    mailboxes: refresh.scheduleMailboxRefresh,
    messages: refresh.refreshEverything,
  };
}
