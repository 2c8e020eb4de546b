import type { NUMBER_WORDS } from './numberWords';
import { type RoleWord, wordsBetween } from './roleWords';
import type { Sentence } from './sentences';
import { CODE_DETERMINERS, CONJUNCTION, NUMBER_FILLERS, POSSESSIVES, PURPOSE } from './smallWords';

/**
 * What a number is, by its own words: those of its sentence, else of the lines about it. `unsure` may be a code or not: the
 * rest of the letter has to tell.
 */
export type NumberRole = 'code' | 'unsure' | 'other';

type Word = RoleWord<ReturnType<typeof NUMBER_WORDS>[number]['role']>;

export const isCode = ({ role }: Word) => role === 'oneTime' || role === 'code';
export const toRole = ({ role }: Word): NumberRole =>
  role === 'other' ? 'other' : role === 'sharedName' ? 'unsure' : 'code';

/** Nothing but small words between a name and its number. */
export const isFiller = (text: string): boolean =>
  (text.match(/[\p{L}\d]+/gu) ?? []).every((word) => /\d/.test(word) || NUMBER_FILLERS.has(word));

/** "… is", "…:" */
export const introduces = (text: string): boolean => {
  if (/(?:[:：=]|คือ|是|为|為|は|는|은)\s*$/.test(text)) return true;
  const [word = ''] = /\p{L}+(?=[^\p{L}]*$)/u.exec(text) ?? [];
  return NUMBER_FILLERS.has(word);
};

const WORD_RANGE = 20;
/** Scripts without blanks; their small words are written in Hiragana. */
const IDEOGRAPH = /[\p{Script=Han}\p{Script=Katakana}ー]$/u;

/** In some languages a code's kind stands in front of it. */
const HAS_KIND_IN_FRONT = /^(?:codes?|pins?|kod[ui]\p{L}*|koodi|コード|코드|代码|代碼)$/u;

/** "Region code", "お客様コード": of some other kind, for all that anybody knows. */
function isOfOtherKind(text: string, start: number, name: Word): boolean {
  if (!HAS_KIND_IN_FRONT.test(text.slice(name.start, name.end))) return false;
  const before = text.slice(start, name.start);
  if (IDEOGRAPH.test(before.slice(-1))) return true;
  const [, word] = /(\p{L}{4,})[ -]$/u.exec(before.slice(-WORD_RANGE)) ?? [];
  return word !== undefined && !CODE_DETERMINERS.has(word) && !POSSESSIVES.test(before);
}

/** "Please type in this code:", but not "Shop code" above its number. */
const isSentence = (line: string): boolean =>
  (line.match(/\p{L}+/gu) ?? []).length > 3 || (line.length > 12 && /。\s*$/.test(line));

/** A letter as far as the roles of its numbers need it. */
export interface ReadLetter {
  /** Prepared with `foldCase`. */
  text: string;
  names: readonly Word[];
  sentences: readonly Sentence[];
}

/** The name that words in front of a number give it. `isAnnounced` where a whole sentence leads to it. */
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
  // "Your code for the card ending in 4829 is …", "Type in the code on the page of your account:"
  const between = text.slice(name.end, last.start);
  return PURPOSE.test(between) || (isAnnounced && !CONJUNCTION.test(between)) ? name : last;
}

/** Whether the words about the name say that it is that of some other code. */
function namesOtherCode(text: string, start: number, name: Word, previous: Word | undefined): boolean {
  const inFront = text.slice(start, name.start);
  // "Zone 2048, code 7319", "error (code 7319)"
  const isOneOfMany = name.role === 'code' && previous?.role === 'other' && /,\s*$/.test(inFront);
  return isOneOfMany || /\(\s*$/.test(inFront) || isOfOtherKind(text, start, name);
}

/**
 * What the words from `start` to `end` say of a number behind them; nothing where they have no name for it. `isApart` tells
 * that the number stands on a line of its own.
 */
export function judgeNameInFront(
  { text, names }: ReadLetter,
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
  // "Order code", "rezervasyon kodunuz"
  const isCompound = previous?.role === 'other' && text.slice(previous.end, name.start) === ' ';
  if (name.role === 'code' && isCompound) return 'other';
  const behind = text.slice(name.end, end);
  if (!isIntroduced && !isFiller(behind))
    return name.role === 'oneTime' && behind.length <= WORD_RANGE ? 'unsure' : 'other';
  const isClear =
    isFiller(behind) ||
    isAnnounced ||
    PURPOSE.test(behind) ||
    POSSESSIVES.test(text.slice(start, name.start));
  return isClear && !namesOtherCode(text, start, name, previous) ? toRole(name) : 'unsure';
}
