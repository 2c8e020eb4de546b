import { validateMnemonic } from '@scure/bip39';
import { wordlist } from '@scure/bip39/wordlists/english.js';
import { removePhraseNotice } from './phraseNotice';

const SEED_PHRASE_LENGTHS = [12, 15, 18, 21, 24];
const MOST_SUGGESTIONS = 10;

const knownWords = new Set(wordlist);
/** The words that begin with a letter, found when that letter is first typed. */
const wordsByLetter = new Map<string, string[]>();

export const splitWords = (text: string) => text.trim().split(/\s+/).filter(Boolean);

/** Keeps a blank at the end, so that the next word can be begun. */
export function normalizePhrase(text: string): string {
  return removePhraseNotice(text)
    .toLowerCase()
    .replace(/[^\sa-z]/g, '')
    .replace(/\s+/g, ' ');
}

interface PhraseEdit {
  text: string;
  /** Absent where the field has it right by itself. */
  caret?: number;
  /** Here a blank before another was swallowed: a word that is typed next is kept apart from the one behind it. */
  gap?: number;
}

/** The phrase after a change of its field, with the caret behind what was typed or pasted. `gap`: of the change before. */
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

/** The text with its last word replaced, ready for the next one. */
export const completeLastWord = (text: string, word: string) =>
  `${[...splitWords(text).slice(0, -1), word].join(' ')} `;

interface PhraseVerdict {
  isValid: boolean;
  /** Empty for an empty phrase too: nothing was done wrong yet. */
  message: string;
  /** More words could still make it valid. */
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
  // Takes the text as it is: a phrase in capitals or with wider gaps would open no account.
  if (!validateMnemonic(text.trim(), wordlist)) {
    return refuse('The Seed Phrase is invalid. Please try again');
  }
  return { isValid: true, message: '' };
}
