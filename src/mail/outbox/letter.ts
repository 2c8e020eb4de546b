import { findMailboxByType } from '@/mail/folders/folderModel';
import type { DraftReference, SavedDraftRef } from '@/mail/records';
import type { StoreState } from '@/store/state';
import type { LostCopy } from './copies/findCopy';
import { isDraftEmpty, saysTheSame } from './drafts/draftContent';
import type { ComposerForm } from './types';

/** The ids of the account's folders. One is missing until the list of folders has loaded. */
export interface Folders {
  sent?: string;
  drafts?: string;
}

export function findFolders({ mailbox }: Pick<StoreState, 'mailbox'>): Folders {
  const sent = findMailboxByType(mailbox.data, 'sent')?.id;
  const drafts = findMailboxByType(mailbox.data, 'drafts')?.id;
  return { ...(sent && { sent }), ...(drafts && { drafts }) };
}

/**
 * A draft at the service that belongs to the letter. `marks` are hashes of the contents that the letter may have given
 * it (`letterMark.ts`). With any other content, another device has changed the draft.
 */
export interface OwnDraft extends SavedDraftRef {
  marks: readonly string[];
}

export interface Saving {
  /** The last form that the service has stored with all its files. Null if there is none. */
  stored: ComposerForm | null;
  isUnderWay: boolean;
  /** Unsaved changes wait: "soon" for the timer, "now" for the end of the running save. */
  due: 'soon' | 'now' | null;
  /** After a save with large files the next one waits half a minute, because each save uploads all files again. */
  isResting: boolean;
  /** Failed attempts in a row. Each doubles the wait for the next. */
  failures: number;
  /** How often the service has refused to store the letter since its last change. */
  refusals: number;
}

/** What is known of the request that sends a letter. */
export type Fate =
  /** Its composer has closed while Send was still getting it ready. */
  | { is: 'preparing' }
  /** The request hasn't left the device. */
  | { is: 'ready' }
  /** The request has left, so the service may have the letter. */
  | { is: 'under way' }
  /** No answer came. The runner searches Sent Mail for the letter. If it isn't there, the user is told `reason`. */
  | { is: 'unanswered'; reason: string }
  /** The service has stored it in Sent Mail and delivers it a little later. Until then the letter can be cancelled. */
  | { is: 'accepted'; copy: SavedDraftRef; submissionId: string }
  /**
   * The network has repeated the request, so Sent Mail has the letter twice. The runner cancels `copy`, whose submission
   * is known. The letter can no longer be taken back.
   */
  | { is: 'doubled'; copy: SavedDraftRef; submissionId: string; twin: SavedDraftRef }
  /** The search has found it in Sent Mail. Without the lost answer it can't be cancelled. */
  | { is: 'arrived'; copy: SavedDraftRef }
  | { is: 'refused'; reason: string }
  /** No answer came, and the search of Sent Mail gave no certain result. */
  | { is: 'unclear' };

export interface SendingPlace {
  at: 'sending';
  /** What identifies the letter in Sent Mail if the answer is lost. Matches nothing until the request is ready. */
  trace: LostCopy;
  /** The draft that the request names. The service deletes it when it accepts the letter. */
  draftId?: string;
  fate: Fate;
  /** Undo is offered, its time is over, or the user has taken the letter back. */
  undo: 'offered' | 'over' | 'pressed';
  /**
   * The application was killed, or its window died, while the letter was being sent. The user no longer waits for the
   * result, so the letter goes to Drafts instead of the screen if it wasn't sent.
   */
  isResumed?: boolean;
}

/**
 * Where a letter is. It is always in exactly one place. Its way usually is screen, sending, sent, done; or, for a letter
 * that stays a draft, screen, closed, done.
 */
export type Place =
  /**
   * A composer has it: "opening" until the editor shows the text, "sending" from the press on Send until the letter
   * leaves the screen or can't.
   */
  | { at: 'screen'; doing: 'opening' | 'writing' | 'sending' }
  /** Its composer is closed. It stays here until the service has stored all of it as a draft. */
  | { at: 'closed' }
  | SendingPlace
  /** A composer is about to show it: it was opened from Drafts, taken back, or couldn't be sent. */
  | { at: 'returning' }
  /**
   * The service has accepted it. The runner deletes its drafts, except `draftId`: the service has deleted that one.
   */
  | { at: 'sent'; draftId?: string }
  /** The user has deleted it. The runner deletes its drafts, except `draftId`: the caller deletes that one. */
  | { at: 'discarded'; draftId?: string }
  | { at: 'done' };

/** The record of a letter. Only `stepLetter` changes it. */
export interface Letter {
  /** Identifies it in the composer's route, on the device and between windows. */
  id: string;
  /** The id of the user who writes it. All requests for the letter are made as this user. */
  account: string;
  folders: Folders;
  /** The message that it answers or forwards. */
  reference?: DraftReference;
  /** Its latest content, without the password of the account. */
  form: ComposerForm;
  /** The newest draft at the service. The next save replaces it. */
  draft: OwnDraft | null;
  /** Earlier drafts. They are deleted once the newest one has all files. */
  olderDrafts: readonly OwnDraft[];
  /**
   * What identifies the draft that the first save creates, until the service has told its id. If that answer is lost,
   * the runner searches Drafts for it.
   */
  lostSave: LostCopy | null;
  saving: Saving;
  place: Place;
  /** What the user still has to be told: the letter wasn't sent, or it is unclear whether it was. */
  news: 'unsent' | 'unclear' | null;
  /** Another device has changed its draft, so there are two versions now. The user still has to be told. */
  isParted?: boolean;
  /** Its draft is gone from the service. Another device may have sent it, so Send looks for it in Sent Mail first. */
  isPerhapsSent?: boolean;
  /** The user has deleted it while it was being sent. It is discarded once it has been taken back. */
  isUnwanted: boolean;
}

export const UNSAVED: Saving = {
  stored: null,
  isUnderWay: false,
  due: null,
  isResting: false,
  failures: 0,
  refusals: 0,
};

type Beginning = Pick<Letter, 'id' | 'account' | 'folders' | 'reference' | 'form'> & {
  /** The stored draft that it was opened from. Its content is that of `form`. */
  draft?: OwnDraft;
};

export const beginLetter = ({ draft, ...letter }: Beginning): Letter => ({
  ...letter,
  draft: draft ?? null,
  olderDrafts: [],
  lostSave: null,
  saving: draft ? { ...UNSAVED, stored: letter.form } : UNSAVED,
  place: { at: 'screen', doing: 'opening' },
  news: null,
  isUnwanted: false,
});

/** Whether nothing would be lost with this device: the service has all of it, or the user has deleted it or left it empty. */
export function isSafe({ saving, form, draft, lostSave, place }: Letter): boolean {
  if (['sent', 'discarded', 'done'].includes(place.at)) return true;
  if (saving.stored) return saving.stored === form || saysTheSame(saving.stored, form);
  return !draft && !lostSave && isDraftEmpty(form);
}

/** Whether Send is getting it ready, so that the user may still be asked something. */
export const isPressed = ({ place }: Letter): boolean =>
  place.at === 'screen' ? place.doing === 'sending' : place.at === 'sending' && place.fate.is === 'preparing';

/** Whether it can be opened from Drafts. */
export const isClosed = ({ place }: Letter): boolean => place.at === 'closed' || place.at === 'returning';

/** Whether the service lacks its last changes and won't have them in a moment: it is closed, or its last save failed. */
export const isUnstored = (letter: Letter): boolean =>
  !isSafe(letter) &&
  (letter.place.at === 'closed' || (letter.place.at === 'screen' && letter.saving.failures > 0));

/** Whether something is running for it that ends without the user. Signing out waits for that. */
export const isBusy = ({ place, saving }: Letter): boolean =>
  saving.isUnderWay || ['sending', 'returning', 'sent', 'discarded'].includes(place.at);
