import { validateMnemonic } from '@scure/bip39';
import { wordlist } from '@scure/bip39/wordlists/english.js';
import { removePhraseNotice } from './phraseNotice';

const SEED_PHRASE_LENGTHS = [12, 15, 18, 21, 24];
const MOST_SUGGESTIONS = 10;

const knownWords = new Set(wordlist);
/** The words by their first letter, collected when the user first types that letter. */
const wordsByLetter = new Map<string, string[]>();

export const splitWords = (text: string) => text.trim().split(/\s+/).filter(Boolean);

/** Keeps a space at the end, so that the user can begin the next word. */
export function normalizePhrase(text: string): string {
  return removePhraseNotice(text)
    .toLowerCase()
    .replace(/[^\sa-z]/g, '')
    .replace(/\s+/g, ' ');
}

interface PhraseEdit {
  text: string;
  /** Absent if the field places the caret correctly by itself. */
  caret?: number;
  /**
   * The position at which a second space was removed. A word typed next at this place stays separate from the one after
   * it.
   */
  gap?: number;
}

/**
 * The phrase after the user has changed the field's text, with the caret after the typed or pasted part. `gap` comes
 * from the edit before.
 */
export function editPhrase(before: string, typed: string, gap?: number): PhraseEdit {
  const apart = gap === undefined ? typed : keepApart(before, typed, gap);
  const text = normalizePhrase(apart);
  if (text === typed) return { text };
  let kept = 0;
  const most = Math.min(before.length, apart.length);
  while (kept < most && before.at(-1 - kept) === apart.at(-1 - kept)) kept++;
  const caret = Math.min(normalizePhrase(apart.slice(0, apart.length - kept)).length, text.length);
  return { text, caret, gap: text === before && /\s\s/.test(typed) ? caret : undefined };
}

function keepApart(before: string, typed: string, gap: number): string {
  const behind = before.slice(gap);
  const isTypedThere = typed.startsWith(before.slice(0, gap)) && typed.endsWith(behind);
  if (!behind || !isTypedThere || typed.length <= before.length) return typed;
  return `${typed.slice(0, -behind.length)} ${behind}`;
}

export function suggestWords(text: string): string[] {
  const beginning = splitWords(text).at(-1);
  if (!beginning || knownWords.has(beginning)) return [];
  const letter = beginning.charAt(0);
  let words = wordsByLetter.get(letter);
  if (!words) {
    words = wordlist.filter((word) => word.startsWith(letter));
    wordsByLetter.set(letter, words);
  }
  return words.filter((word) => word.startsWith(beginning)).slice(0, MOST_SUGGESTIONS);
}

/** Replaces the last word and adds a space for the next one. */
export const completeLastWord = (text: string, word: string) =>
  `${[...splitWords(text).slice(0, -1), word].join(' ')} `;

interface PhraseVerdict {
  isValid: boolean;
  /** Empty for an empty phrase, too: the user has made no mistake yet. */
  message: string;
  /** The phrase may become valid with more words. */
  isUnfinished?: boolean;
}

export function judgePhrase(text: string, minWords: number): PhraseVerdict {
  const refuse = (message: string, isUnfinished = false) => ({ isValid: false, message, isUnfinished });
  const words = splitWords(text);
  if (words.length === 0) return refuse('');
  if (words.length < minWords) return refuse(`Seed phrase must contain at least ${minWords} words`, true);
  if (!SEED_PHRASE_LENGTHS.includes(words.length)) {
    return refuse('Seed phrase must contain 12, 15, 18, 21, or 24 words', words.length < 24);
  }
  if (!words.every((word) => knownWords.has(word.toLowerCase()))) {
    return refuse('Seed phrase contains invalid words');
  }
  // Checks the text without changing it: with capitals or wider spaces the phrase would not open the account.
  if (!validateMnemonic(text.trim(), wordlist)) {
    return refuse('The Seed Phrase is invalid. Please try again');
  }
  return { isValid: true, message: '' };
}
