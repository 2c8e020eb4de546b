/** Invisible characters. A program finds two words where the reader sees one. */
const UNSEEN = /[\u00ad\u200b-\u200f\u202a-\u202e\u2060-\u206f\ufeff]/g;

/**
 * A short text as the reader sees it: without invisible characters, and with plain ones in place of look-alike
 * variants.
 */
export const toPlainCharacters = (text: string): string => text.normalize('NFKC').replace(UNSEEN, '').trim();
