/**
 * The only way to mark, star, move or delete messages. Lists, first pages, threads, open and stored messages and the
 * folders' counters follow by themselves.
 *
 *     const mail = useMailChanges(); // outside of components: getMailChanges({ getState, dispatch })
 *     void mail.setSeen([message], true);
 *     const isDone = await mail.setFlagged([message], false);
 *     mail.sendWithUndo(mail.move([message], { to: trash, isAlone: true }), {
 *       title: 'Message moved to Trash',
 *       failure: 'Failed to move message to trash',
 *       sends: 'first',
 *     });
 *
 * Rows of lists and threads and open messages are handed in as they are. When the service refuses a change, the store
 * shows the former state again.
 */
export { getMailChanges, type MailChanges } from './mailChanges';
export type { KnownMessage, PendingChange } from './types';
export { type Feedback, sendWithUndo, tellFailure, type UndoOffer } from './undoOffers';
