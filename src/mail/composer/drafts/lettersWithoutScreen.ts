import type { MessageRow } from '@/mail/lists/types';
import type { ComposerData, SavedDraftRef } from '../types';

/** A letter that was closed before its last words were stored, or that is being sent. */
export interface LetterWithoutScreen {
  isStoredIn: (draft: SavedDraftRef, message?: MessageRow) => boolean;
  /**
   * Gives the letter, to be written on; from then on it does nothing by itself. Or resolves when it has come back to the
   * screen on its own, or is sent.
   */
  reopen: (draft: SavedDraftRef) => ComposerData | Promise<void>;
}

const letters = new Set<LetterWithoutScreen>();

/** Returns the end of it. */
export function rememberLetter(letter: LetterWithoutScreen): () => void {
  letters.add(letter);
  return () => {
    letters.delete(letter);
  };
}

/** Whose draft it is. What lies in Drafts is older, and is going to be written over or sent. */
export const findLetterOf = (draft: SavedDraftRef, message?: MessageRow): LetterWithoutScreen | undefined =>
  [...letters].find(({ isStoredIn }) => isStoredIn(draft, message));
