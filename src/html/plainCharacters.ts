/** Letters that show nothing: they part a word for programs, and not for its reader. */
const UNSEEN = /[\u00ad\u200b-\u200f\u202a-\u202e\u2060-\u206f\ufeff]/g;

/** A short text as its reader takes it, whatever signs it is written with. */
export const toPlainLetters = (text: string): string => text.normalize('NFKC').replace(UNSEEN, '').trim();
