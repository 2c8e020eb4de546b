import type { FullMessage, SavedDraftRef } from '@/mail/records';
import type { ComposerData } from '@/mail/routeParams';

interface WithDraft {
  isStoredIn: (draft: SavedDraftRef, message?: FullMessage) => boolean;
}

/** It was closed before its last words were stored. */
interface ClosedLetter extends WithDraft {
  /** Gives the letter, to be written on. Until a composer takes it over, it is looked after as before. */
  reopen: (draft: SavedDraftRef) => ComposerData;
}

interface LetterBeingSent extends WithDraft {
  reopen?: never;
  /** Resolves when the letter is on screen again, stored or sent. */
  takeBack: () => Promise<void>;
}

export type LetterWithoutScreen = ClosedLetter | LetterBeingSent;

const letters = new Set<LetterWithoutScreen>();
let ended = 0;

/** Grows whenever one of them has come to its end: a draft that was read meanwhile may be changed or gone. */
export const countEndedLetters = (): number => ended;

/** Returns the end of it. */
export function rememberLetter(letter: LetterWithoutScreen): () => void {
  letters.add(letter);
  return () => {
    if (letters.delete(letter)) ended += 1;
  };
}

/** Whose draft it is. What lies in Drafts is older, and is going to be written over or sent. */
export const findLetterOf = (draft: SavedDraftRef, message?: FullMessage): LetterWithoutScreen | undefined =>
  [...letters].find(({ isStoredIn }) => isStoredIn(draft, message));
