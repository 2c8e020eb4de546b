import type { SavedDraftRef } from '@/mail/records';
import type { LostCopy } from './copies/findCopy';
import type { Folders, OwnDraft } from './letter';
import type { ComposerAttachment, ComposerForm } from './types';

/** What happens to a letter. */
export type LetterEvent =
  /** A screen is about to show it, here or in another window: nothing of it changes until then. */
  | { type: 'awaited'; form?: ComposerForm }
  /** That screen is there. */
  | { type: 'opened' }
  /** How it is on screen now. */
  | { type: 'written'; form: ComposerForm }
  | { type: 'sendPressed' }
  /** It can't leave as it is, and its writer knows why. */
  | { type: 'sendStopped' }
  /** Close was pressed; the editor's last words are still to come. */
  | { type: 'leaving' }
  /** `isSignedOut`: its account's session had ended by then. */
  | { type: 'closed'; form?: ComposerForm; isSignedOut?: boolean }
  | { type: 'handedOver'; form: ComposerForm; trace: LostCopy; draftId?: string }
  | { type: 'undoPressed' }
  /** The time for Undo has run out, or something else ended it. */
  | { type: 'undoOver' }
  /** `draftId`: whoever throws it away deletes that draft himself. */
  | { type: 'discarded'; draftId?: string }
  /** What its writer had to hear was said. */
  | { type: 'told' }
  /** It couldn't be: the account isn't on screen. */
  | { type: 'untold' }
  /** Something has to be said of it. */
  | { type: 'noticed'; text: string }
  /** No screen is free for it. */
  | { type: 'notShown' }
  /** Its account is on screen again. */
  | { type: 'writerReturned' }
  /** It was found on the device, and nobody looks after it. */
  | { type: 'resumed' }

  /** The time of the next save has come. */
  | { type: 'saveDue' }
  /** What waits can't wait: the application leaves the screen, or the account the device. */
  | { type: 'hurried' }
  | { type: 'lineReturned' }
  | { type: 'foldersKnown'; folders: Folders }
  | { type: 'rested' }
  /** The draft was found that a save without an answer had made; null when it made none. */
  | { type: 'lostSaveFound'; draft: OwnDraft | null }
  /** The draft says this as well: somebody read it there, or is about to write it. */
  | { type: 'draftSays'; mark: string }
  /** It is gone, or somebody else has changed it: the letter goes on beside it. */
  | { type: 'draftLost'; id: string; isChanged: boolean }
  /** It has the only copy of a file: it stays until that could be read. */
  | { type: 'draftKept'; id: string }
  /** A file of it can be read elsewhere than where it was picked. */
  | { type: 'fileFound'; id: string; file: ComposerAttachment }
  /** The first save is about to leave. */
  | { type: 'firstSaveLeaves'; trace: LostCopy }
  /** `missing`: files that can't be read now, or never again. */
  | { type: 'saved'; form: ComposerForm; draft: OwnDraft; missing: 'none' | 'for now' | 'for good' }
  /** It was emptied, or is being sent by now. */
  | { type: 'saveSkipped' }
  | { type: 'saveFailed'; why: 'unreachable' | 'refused' | 'refused for good' | 'signed out' }
  /** Drafts shows it as it was stored. */
  | { type: 'listed' }
  /** Of its drafts these are gone. */
  | { type: 'cleared'; ids: readonly string[]; isComplete: boolean }
  | { type: 'requestLeaves' }
  | { type: 'accepted'; copy: SavedDraftRef; submissionId: string }
  /** `isHeldBack`: it has never left, and there is nothing to take back. */
  | { type: 'refused'; reason: string; isHeldBack?: boolean }
  | { type: 'unanswered'; reason: string }
  | { type: 'copyFound'; copy: SavedDraftRef }
  | { type: 'copyMissing' }
  | { type: 'copyUnclear' }
  /** `draft` is what the letter has become at the service. */
  | { type: 'canceled'; draft: SavedDraftRef | null }
  | { type: 'tooLate' }
  | { type: 'cancelUnclear' };

/** What the runner is asked to do for a letter. Each ends in an event. */
export type LetterCommand =
  | { type: 'save' }
  /** One wait at a time: a new one replaces it. */
  | { type: 'waitToSave'; ms: number }
  | { type: 'rest' }
  | { type: 'refreshDrafts' }
  /** Deletes what the service has of it and shouldn't. */
  | { type: 'clearDrafts' }
  | { type: 'send' }
  | { type: 'offerUndo' }
  /** From now on the time for Undo runs. */
  | { type: 'countDown' }
  | { type: 'endUndo' }
  /** Undo is no longer offered, and what hasn't left yet stays here. */
  | { type: 'holdBack' }
  /** In Sent Mail; patiently, when the service may still be taking it. */
  | { type: 'lookForCopy'; isPatient: boolean }
  | { type: 'cancel'; copy: SavedDraftRef; submissionId: string }
  /** What follows a letter that has arrived. */
  | { type: 'followSent'; copy: SavedDraftRef; isAnnounced: boolean }

  /** Once nothing else can be taken back, which any notice would end. */
  | { type: 'notify'; text: string; isFailure?: boolean }
  /** To whoever has just done something. */
  | { type: 'say'; text: string; isGood?: boolean }
  /** As soon as its writer looks, and before anything else is done with the letter. */
  | { type: 'tellFailure'; text: string }
  /** With a way to open it, as soon as its writer looks and nothing else can be taken back. */
  | { type: 'tellNews'; text: string }
  | { type: 'show' }
  /** Nobody can go on with it now: it waits on the device for its account. */
  | { type: 'release' }
  | { type: 'forget' };
