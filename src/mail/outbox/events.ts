import type { SavedDraftRef } from '@/mail/records';
import type { LostCopy } from './copies/findCopy';
import type { Folders, OwnDraft } from './letter';
import type { ComposerForm } from './types';

/**
 * Everything that can happen to a letter: first what the user, the screen and other windows do, then what the runner
 * reports.
 */
export type LetterEvent =
  /** A composer is about to show it, here or in another window. Until then nothing is saved. */
  | { type: 'awaited'; form?: ComposerForm }
  /** That composer has opened. Its text may still be loading. */
  | { type: 'opened' }
  /** The form on screen has changed. The first of these events says that the editor has loaded the text. */
  | { type: 'written'; form: ComposerForm }
  | { type: 'sendPressed' }
  /**
   * The press on Send has ended, and the letter can't leave. The user can go on writing. If the composer has closed, the
   * letter comes back with this reason.
   */
  | { type: 'sendStopped'; reason?: string }
  /** If Send was pressed, it goes on. `isWriterGone`: not if its account isn't on screen any more. */
  | { type: 'closed'; form?: ComposerForm; isWriterGone?: boolean }
  /** Everything is ready to send. The letter leaves its screen. */
  | { type: 'handedOver'; form: ComposerForm; trace: LostCopy; draftId?: string }
  /** The user presses Undo, or opens or deletes the draft of a letter that is being sent. */
  | { type: 'undoPressed' }
  /** Undo is no longer offered. */
  | { type: 'undoOver' }
  /** The user deletes it. The caller deletes the draft `draftId`. */
  | { type: 'discarded'; draftId?: string }
  /** The user has seen the failure or the news. */
  | { type: 'told' }
  /** The user knows that another device has changed the draft. */
  | { type: 'partingTold' }
  /** The user knows that another device has sent it. */
  | { type: 'doubleTold' }
  /** The user couldn't be told, because another account is on screen. */
  | { type: 'untold' }
  /** No composer can open for it now, for example because it shows another letter. */
  | { type: 'notShown' }
  /** Its account is on screen again. */
  | { type: 'writerReturned' }
  /** It was found on the device, left there by a killed application or a window that has died. */
  | { type: 'resumed' }

  /** The time of `waitToSave` is over. */
  | { type: 'saveDue' }
  /** Waiting changes must be saved at once, because the application goes into the background or the account leaves. */
  | { type: 'hurried' }
  /** The device has a network again. */
  | { type: 'lineReturned' }
  | { type: 'foldersKnown'; folders: Folders }
  /** The time of `rest` is over. */
  | { type: 'rested' }
  /** The service has announced the draft of the first save, but hasn't answered yet. */
  | { type: 'draftAnnounced'; draft: SavedDraftRef }
  /** The draft that an unanswered first save has created; null if it has created none. */
  | { type: 'lostSaveFound'; draft: OwnDraft | null }
  /** The draft may have this content too: it was just read there, or a save is about to write it. */
  | { type: 'draftSays'; mark: string }
  /**
   * The draft was deleted, or changed on another device. It no longer belongs to the letter, and the next save creates
   * a new one.
   */
  | { type: 'draftLost'; id: string; isChanged: boolean }
  /** The draft has the only copy of a file that can't be read now. The next save creates another draft beside it. */
  | { type: 'draftKept'; id: string }
  /** The first save is about to leave. `trace` identifies the draft that it creates. */
  | { type: 'firstSaveLeaves'; trace: LostCopy }
  /** `missing`: whether the stored draft lacks files, because they can't be read now or are gone for good. */
  | { type: 'saved'; form: ComposerForm; draft: OwnDraft; missing: 'none' | 'for now' | 'for good' }
  /** Nothing was saved, because the letter is empty or is being sent by now. */
  | { type: 'saveSkipped' }
  | { type: 'saveFailed'; why: 'unreachable' | 'refused' | 'refused for good' | 'signed out' }
  /** The list of Drafts has been refreshed after a save. */
  | { type: 'listed' }
  /**
   * These drafts no longer belong to it: the runner has deleted them, or another device has changed them. `isComplete`
   * is false if the service couldn't be reached for the others.
   */
  | { type: 'cleared'; ids: readonly string[]; isComplete: boolean }
  | { type: 'requestLeaves' }
  /** `twin`: a second copy in Sent Mail, because the network has repeated the request. */
  | { type: 'accepted'; copy: SavedDraftRef; submissionId: string; twin?: SavedDraftRef }
  | { type: 'twinFound'; twin: SavedDraftRef }
  /** `isHeldBack`: it has never left the device, so there is nothing to undo. */
  | { type: 'refused'; reason: string; isHeldBack?: boolean }
  | { type: 'unanswered'; reason: string }
  /** How the search in Sent Mail has ended. */
  | { type: 'copyFound'; copy: SavedDraftRef }
  | { type: 'copyMissing' }
  | { type: 'copyUnclear' }
  /** `draft` is what the service has made of the cancelled letter. */
  | { type: 'canceled'; draft: SavedDraftRef | null }
  /** One of two copies was cancelled, and `copy` is left. `draft` is what the service has made of the other one. */
  | { type: 'doubleCanceled'; copy: SavedDraftRef; draft: SavedDraftRef | null }
  | { type: 'tooLate' }
  | { type: 'cancelUnclear' };

/** What the runner has to do for a letter. It reports the results as events. */
export type LetterCommand =
  | { type: 'save' }
  /** Breaks off the running save. The service may have stored the draft all the same. */
  | { type: 'stopSaving' }
  /** Reports `saveDue` after this time. A new wait replaces the one before. */
  | { type: 'waitToSave'; ms: number; isRetry?: true }
  /** Reports `rested` after half a minute: until then, a letter with large files isn't saved again while it is written. */
  | { type: 'rest' }
  | { type: 'refreshDrafts' }
  /** Deletes the older drafts, or all drafts of a letter that was sent or discarded. */
  | { type: 'clearDrafts' }
  | { type: 'send' }
  | { type: 'offerUndo' }
  /** Starts the time for Undo. Before, the user can undo for as long as the request takes. */
  | { type: 'countDown' }
  /** Ends the time for Undo at once. */
  | { type: 'endUndo' }
  /** Removes the offer to undo, and stops the request if it hasn't left yet. */
  | { type: 'holdBack' }
  /** Searches Sent Mail for the letter. `isPatient`: longer, because the service may still be storing it. */
  | { type: 'lookForCopy'; isPatient: boolean }
  | { type: 'cancel'; copy: SavedDraftRef; submissionId: string }
  /** Cancels one of two copies: the service has stored the letter twice. */
  | { type: 'cancelDouble'; copy: SavedDraftRef; submissionId: string; twin: SavedDraftRef }
  /** Updates the lists after the letter was sent. `isAnnounced`: the user is told so. */
  | { type: 'followSent'; copy: SavedDraftRef; isAnnounced: boolean }

  /** Shows a toast once no undo is open, because a toast would end that. */
  | { type: 'notify'; text: string; isFailure?: boolean }
  /** Answers at once to what the user has just done. */
  | { type: 'say'; text: string; isGood?: boolean }
  /** Tells why the letter wasn't sent, as soon as the user can see it. The letter waits for `told` or `untold`. */
  | { type: 'tellFailure'; text: string }
  /** Shows a toast with a button that opens the letter, as soon as the user can see it and no undo is open. */
  | { type: 'tellNews'; text: string }
  /** Tells, as soon as the user can see it, that another device has changed the draft. */
  | { type: 'tellParting' }
  /** Opens the composer with the letter, or reports `notShown`. */
  | { type: 'show' }
  /** The session of its account has ended. The letter stays on the device until the next sign-in. */
  | { type: 'release' }
  /** The letter is done: removes it from the device. */
  | { type: 'forget' };
