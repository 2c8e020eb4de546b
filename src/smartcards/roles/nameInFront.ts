import { foldCase } from '../wordSearch';
import type { NUMBER_WORDS } from './numberWords';
import { type RoleWord, wordsBetween } from './roleWords';
import type { Sentence } from './sentences';
import {
  CODE_DETERMINERS,
  CONJUNCTION,
  DETERMINERS,
  listWords,
  NUMBER_FILLERS,
  PURPOSE,
  TYPING_WORDS,
} from './smallWords';

/**
 * What a number is, judged by its sentence, else by the lines around it. With `unsure`, the rest of the message has to
 * decide whether it is a code.
 */
export type NumberRole = 'code' | 'unsure' | 'other';

type Word = RoleWord<ReturnType<typeof NUMBER_WORDS>[number]['role']>;

export const isCode = ({ role }: Word) => role === 'oneTime' || role === 'code';
export const toRole = ({ role }: Word): NumberRole =>
  role === 'other' ? 'other' : role === 'sharedName' ? 'unsure' : 'code';

/** Whether a text has only numbers and small words such as "is". */
export const isFiller = (text: string): boolean =>
  (text.match(/[\p{L}\p{M}\d]+/gu) ?? []).every((word) => /\d/.test(word) || NUMBER_FILLERS.has(word));

const WORD_RANGE = 20;

/** Whether a text leads to the number behind it: "… is", "…:". */
export const introduces = (text: string): boolean => {
  const end = text.slice(-WORD_RANGE);
  return /(?:[:：=]|คือ|是|为|為|は|는|은)\s*$/.test(end) || NUMBER_FILLERS.has(listWords(end).at(-1) ?? '');
};

const hasDeterminer = (text: string): boolean => listWords(text).some((word) => DETERMINERS.has(word));

/** Characters of scripts that write compounds in one. Hiragana is missing, because it is used for small words. */
const COMPOUND_CHARACTER = /[\p{Script=Han}\p{Script=Katakana}\p{Script=Hangul}ー]$/u;

const KIND_IN_FRONT = /^(?:codes?|pins?|kod(?:[ui]\p{L}*)?|koodi|コード|코드|代码|代碼|कोड)$/u;
/** Whether the name is of a language that puts the kind of a code in front: "region code", but "codice cliente". */
const hasKindInFront = (text: string, name: Word) => KIND_IN_FRONT.test(text.slice(name.start, name.end));

/** Whether an unknown word in front makes it another kind of code: "Region code", "KID-kode", "お客様コード". */
function isOfOtherKind(text: string, start: number, name: Word): boolean {
  const before = text.slice(start, name.start);
  const [, joined] = /([\p{L}\p{M}]+)-$/u.exec(before.slice(-WORD_RANGE)) ?? [];
  if (joined) return !CODE_DETERMINERS.has(joined);
  if (!hasKindInFront(text, name)) return false;
  if (COMPOUND_CHARACTER.test(before.slice(-1))) return true;
  const [, word] = /([\p{L}\p{M}]{3,}|\p{Script=Hangul}{2,}) $/u.exec(before.slice(-WORD_RANGE)) ?? [];
  return (
    word !== undefined && !CODE_DETERMINERS.has(word) && !TYPING_WORDS.has(word) && !hasDeterminer(before)
  );
}

/** Whether a line is a sentence, such as "Please type in this code:", and not a label, such as "Shop code". */
const isSentence = (line: string): boolean =>
  (line.match(/\p{L}+/gu) ?? []).length > 3 || (line.length > 12 && /。\s*$/.test(line));

/** A text with what the search for its numbers' roles needs. */
export interface ParsedText {
  original: string;
  /** Prepared with `foldCase`. */
  text: string;
  names: readonly Word[];
  sentences: readonly Sentence[];
}

/**
 * Chooses the word that names the number, from those in front of it. `isAnnounced` is true if a whole sentence
 * introduces the number.
 */
function findName(
  text: string,
  names: readonly Word[],
  isIntroduced: boolean,
  isAnnounced: boolean,
): Word | undefined {
  const last = names.at(-1);
  if (last?.role !== 'other') return names.find(isCode) ?? last;
  const name = isIntroduced ? names.find(isCode) : undefined;
  if (!name) return last;
  // The last word may only tell what the code is for: "Your code for the card ending in 4829 is …", "Type in the code
  // on the page of your account:"
  const between = text.slice(name.end, last.start);
  return PURPOSE.test(between) || (isAnnounced && !CONJUNCTION.test(between)) ? name : last;
}

/** Whether the words around the name show that it is another kind of code. */
function namesOtherCode(text: string, start: number, name: Word): boolean {
  const inFront = text.slice(start, name.start);
  // "Green tea, code 7319", "Booking 48213 · PIN 7319", "error (code 7319)"
  const isOneOfMany = name.role === 'code' && /\S ?[,·•|]\s*$/.test(inFront);
  return isOneOfMany || /\(\s*$/.test(inFront) || isOfOtherKind(text, start, name);
}

/**
 * What the words between `start` and `end` say about the number behind them; `undefined` if they don't name it.
 * `isApart` is true if the number stands on its own line.
 */
export function judgeNameInFront(
  { text, names }: ParsedText,
  start: number,
  end: number,
  isApart: boolean,
): NumberRole | undefined {
  const own = wordsBetween(names, start, end);
  const isIntroduced = isApart || introduces(text.slice(own.at(-1)?.end, end));
  const isAnnounced = isApart && isSentence(text.slice(start, end));
  const name = findName(text, own, isIntroduced, isAnnounced);
  if (!name || name.role === 'other') return name && 'other';
  const previous = own[own.indexOf(name) - 1];
  // Two words form one name: "Order code", "rezervasyon kodunuz".
  const isCompound = previous?.role === 'other' && text.slice(previous.end, name.start) === ' ';
  if (name.role === 'code' && isCompound) return 'other';
  const inFront = text.slice(start, name.start);
  const behind = text.slice(name.end, end);
  if (!isIntroduced && !isFiller(behind))
    return name.role === 'oneTime' && behind.length <= WORD_RANGE ? 'unsure' : 'other';
  const isClear =
    isFiller(behind) ||
    PURPOSE.test(behind) ||
    hasDeterminer(behind) ||
    (hasDeterminer(inFront) && hasKindInFront(text, name)) ||
    // A longer line that begins with "code" may still be a label: "Code point de livraison".
    (isAnnounced && /\p{L}/u.test(inFront));
  // "Take part with code 7319" doesn't say what the code is for. "Your code is 7319" and "Code: 7319" are clear.
  const isMentioned = name.role === 'code' && !/[\p{L}:：=\n]/u.test(behind) && !isFiller(inFront);
  if (isClear) return isMentioned || namesOtherCode(text, start, name) ? 'unsure' : toRole(name);
  // "Code client:", "Код плательщика:"
  const isOtherLabel = name.role !== 'oneTime' && !/\p{L}/u.test(inFront);
  return isOtherLabel ? 'other' : 'unsure';
}

/** The word in front of a colon, or a shortened one: "Consumption:", "Pol." */
const LABEL_WORD = /(?:^|\s)([^\s:：]+)(?:\s?[:：]|(?<=\p{L}\.))\s*$/u;
const LABEL_RANGE = 60;
const CAPITAL = /^[^\p{L}]*\p{Lu}/u;
/** Chinese and Japanese have blanks only between lines. */
const WITHOUT_BLANKS = /^[^\p{L}]*[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]/u;
const OTHER_SCRIPT = /^[^\p{L}]*\p{Lo}/u;

const isLink = (word: string): boolean => DETERMINERS.has(word) || PURPOSE.test(` ${word} `);

/**
 * Whether the number has a label that names no code. The preview of a message joins its lines, so a sentence about codes
 * may stand right in front of it: "Log in with your PIN Consumption: 4829 kWh". A label then begins with a capital.
 */
export function hasOtherLabel({ original, text, names }: ParsedText, start: number): boolean {
  const from = Math.max(text.lastIndexOf('\n', start - 1) + 1, start - LABEL_RANGE);
  const found = LABEL_WORD.exec(original.slice(from, start));
  if (!found) return false;
  const label = found[1]!;
  const labelStart = from + found.index + found[0].indexOf(label);
  const code = wordsBetween(names, from, start).findLast(({ role }) => role !== 'other');
  if ((code && code.end > labelStart) || NUMBER_FILLERS.has(foldCase(label))) return false;
  if (OTHER_SCRIPT.test(label))
    return WITHOUT_BLANKS.test(label) || /(?:^|\p{P})\s*$/u.test(text.slice(from, labelStart));
  if (!CAPITAL.test(label)) return false;
  // In "Your code for the Harbour App:" the name belongs to the code.
  const previous = original
    .slice(code?.end ?? from, labelStart)
    .trim()
    .split(/\s+/)
    .findLast((word) => isLink(foldCase(word)) || !(CAPITAL.test(word) || NUMBER_FILLERS.has(word)));
  return !previous || !isLink(foldCase(previous));
}
