/**
 * The one writer of mail. Whoever marks, stars, moves or deletes a message does it here; lists, first pages, threads, open
 * and stored messages and the folders' counters follow by themselves.
 *
 *     const mail = useMailChanges(); // of './useMailChanges'; outside components getMailChanges({ getState, dispatch })
 *     void mail.setSeen([message], true);
 *     const isDone = await mail.setFlagged([message], false);
 *     mail.sendWithUndo(mail.move([message], { to: trash, isAlone: true }), {
 *       title: 'Message moved to Trash',
 *       failure: 'Failed to move message to trash',
 *       sends: 'first',
 *     });
 *
 * A message is named by `{ mailbox, id, thread, threadSize, seen, flagged, draftIds }`: rows of lists and threads and open
 * messages are handed in as they are. What the service refuses is shown as before, without the caller's help.
 */
export { getMailChanges, type MailChanges } from './mailChanges';
export type { AnswerMark, KnownMessage, MessageName, MoveWish, PendingChange } from './types';
export { type Feedback, sendWithUndo, type UndoOffer } from './undoOffers';
