import { findMailboxByType } from '@/mail/folders/folderModel';
import type { DraftReference, SavedDraftRef } from '@/mail/records';
import type { StoreState } from '@/store/state';
import type { LostCopy } from './copies/findCopy';
import { isDraftEmpty, saysTheSame } from './saving/draftContent';
import type { ComposerForm } from './types';

/** By their ids; one that isn't known yet is missing. */
export interface Folders {
  sent?: string;
  drafts?: string;
}

export function findFolders({ mailbox }: Pick<StoreState, 'mailbox'>): Folders {
  const sent = findMailboxByType(mailbox.data, 'sent')?.id;
  const drafts = findMailboxByType(mailbox.data, 'drafts')?.id;
  return { ...(sent && { sent }), ...(drafts && { drafts }) };
}

/** A draft that the service has of the letter, with what it may say, as `letterMark.ts` writes it. */
export interface OwnDraft extends SavedDraftRef {
  marks: readonly string[];
}

export interface Saving {
  /** The letter as the service has it with all its files; null while it lacks something. */
  stored: ComposerForm | null;
  isUnderWay: boolean;
  /** Changes wait: for their time, or for the end of the save that is under way. */
  due: 'soon' | 'now' | null;
  /** Every save uploads all files anew: large ones are given time between two of them. */
  isResting: boolean;
  /** Saves in a row that came to nothing. */
  failures: number;
  /** How often the service has refused the letter as it is. */
  refusals: number;
}

/** What has become of the request that sends a letter. */
export type Fate =
  /** Nothing has left the device yet. */
  | { is: 'ready' }
  /** The service may have it. */
  | { is: 'under way' }
  /** It got no answer: Sent Mail is searched for it. `reason` is what its writer hears if it isn't there. */
  | { is: 'unanswered'; reason: string }
  /** It waits at the service for its delivery, and can still be cancelled there. */
  | { is: 'accepted'; copy: SavedDraftRef; submissionId: string }
  /** It lies in Sent Mail, and nothing takes it back. */
  | { is: 'arrived'; copy: SavedDraftRef }
  | { is: 'refused'; reason: string }
  /** The answer was lost, and Sent Mail doesn't tell either. */
  | { is: 'unclear' };

export interface SendingPlace {
  at: 'sending';
  /** How it is found again when an answer is lost. */
  trace: LostCopy;
  /** The draft that the request names: the service takes it with the letter. */
  draftId?: string;
  fate: Fate;
  /** Undo is offered, its time is over, or it was pressed. */
  undo: 'offered' | 'over' | 'pressed';
  /** The application was killed meanwhile: nobody saw how it went on. */
  isResumed?: boolean;
}

/** Where a letter is. It is always in one place. */
export type Place =
  /** "opening" until the screen has shown it; "sending" from the press on Send until it leaves or can't. */
  | { at: 'screen'; doing: 'opening' | 'writing' | 'sending' | 'leaving' }
  /** In Drafts. Until the service has its last words and files, they lie on the device alone. */
  | { at: 'closed' }
  | SendingPlace
  /** A screen is about to show it: it didn't leave, was taken back, or was opened from Drafts. */
  | { at: 'returning' }
  /** It has arrived. What is left of it in Drafts goes, but for the draft that the service took. */
  | { at: 'sent'; draftId?: string }
  /** Its writer threw it away, and whatever the service still has of it goes, but for the draft that its row deletes. */
  | { at: 'discarded'; draftId?: string }
  | { at: 'done' };

/** Everything that is known of a letter. `stepLetter` alone changes it. */
export interface Letter {
  /** Names it in the composer's route, on the device and between windows. */
  id: string;
  /** Who writes it, and speaks in all its requests. */
  account: string;
  folders: Folders;
  /** The message that it answers or forwards. */
  reference?: DraftReference;
  /** As it was written last. It never has the account's password. */
  form: ComposerForm;
  /** The next save replaces it. */
  draft: OwnDraft | null;
  /** Older drafts of the letter, which go once the newest has everything. */
  olderDrafts: readonly OwnDraft[];
  /** Its first save, as long as nobody knows which draft that has made. */
  lostSave: LostCopy | null;
  saving: Saving;
  place: Place;
  /** Its writer believes that it was sent, and hasn't been told otherwise. */
  news: 'unsent' | 'unclear' | null;
  /** It is thrown away as soon as it is back. */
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
  /** The stored draft that it was opened from, and which says what `form` says. */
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

/** Nothing of it would be missing if this device were lost. */
export function isSafe({ saving, form, draft, lostSave }: Letter): boolean {
  if (saving.stored) return saving.stored === form || saysTheSame(saving.stored, form);
  return !draft && !lostSave && isDraftEmpty(form);
}

/** Something of it is under way that ends by itself: a logout waits for it. */
export const isBusy = ({ place, saving }: Letter): boolean =>
  saving.isUnderWay || ['sending', 'returning', 'sent', 'discarded'].includes(place.at);
