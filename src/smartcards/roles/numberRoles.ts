import { foldCase } from '../wordSearch';
import { NUMBER_WORDS } from './numberWords';
import { type RoleWord, wordsBetween } from './roleWords';
import { listSentences, type Sentence } from './sentences';
import {
  CODE_DETERMINERS,
  CONJUNCTION,
  NUMBER_FILLERS,
  POSSESSIVES,
  PURPOSE,
  TYPING_WORDS,
} from './smallWords';

/**
 * What a number is, by its own words: those of its sentence, else of the lines about it. `unsure` may be a code or not: the
 * rest of the letter has to tell.
 */
export type NumberRole = 'code' | 'unsure' | 'other';

type Word = RoleWord<ReturnType<typeof NUMBER_WORDS>[number]['role']>;

/** So far from a number its words can stand. */
const RANGE = 160;
const RANGE_BEHIND = 106;

const isCode = ({ role }: Word) => role === 'oneTime' || role === 'code';
const toRole = ({ role }: Word): NumberRole =>
  role === 'other' ? 'other' : role === 'sharedName' ? 'unsure' : 'code';

const hasLetters = (text: string) => /\p{L}/u.test(text);

/** Nothing but small words between a name and its number. */
const isFiller = (text: string): boolean =>
  (text.match(/[\p{L}\d]+/gu) ?? []).every((word) => /\d/.test(word) || NUMBER_FILLERS.has(word));

/** "… is", "…:" */
const introduces = (text: string): boolean => {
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

const isShort = (text: string): boolean => text.length <= WORD_RANGE;

/** A letter as far as the roles of its numbers need it. */
interface ReadLetter {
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

/** What the words from `start` to `end` say of a number behind them. `isApart` tells that it stands on its own. */
function judgeFront(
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
  const behindName = text.slice(name.end, end);
  const previous = own[own.indexOf(name) - 1];
  // "Order code", "rezervasyon kodunuz"
  if (name.role === 'code' && previous?.role === 'other' && text.slice(previous.end, name.start) === ' ')
    return 'other';
  // "Our codes are read by 4829 people"
  if (!isIntroduced && !isFiller(behindName))
    return name.role === 'oneTime' && isShort(behindName) ? 'unsure' : 'other';
  const inFront = text.slice(start, name.start);
  // "Zone 2048, code 7319", "error (code 7319)"
  const isOneOfMany = name.role === 'code' && previous?.role === 'other' && /,\s*$/.test(inFront);
  if (isOneOfMany || /\(\s*$/.test(inFront)) return 'unsure';
  const isClear =
    isFiller(behindName) ||
    (isIntroduced && POSSESSIVES.test(inFront)) ||
    isAnnounced ||
    (isIntroduced && PURPOSE.test(behindName));
  return isClear && !isOfOtherKind(text, start, name) ? toRole(name) : 'unsure';
}

/** How long a code is good for stands right behind it, too. */
const VALIDITY =
  /^[^\p{L}]*(?:\d+ ?\p{L}+|expire|valid|is valid|gültig|gilt|vál|val|expir|ważn|geçerli|действ|діє|berlaku|有效|有効|유효)/u;

/** What the rest of its sentence says of a number that opens it: "604118 is your code", "1204 people have voted". */
function judgeBehind({ text, names }: ReadLetter, start: number, end: number): NumberRole | undefined {
  const rest = text.slice(start, end);
  if (!hasLetters(rest)) return undefined;
  const [name] = wordsBetween(names, start, end);
  if (!name) return VALIDITY.test(rest) ? undefined : 'other';
  // "Errors: 9173 (code 5021)"
  const isOfNext = /^[^\p{L}]*\d/u.test(text.slice(name.end, end + RANGE_BEHIND));
  if (name.role === 'other' || isOfNext) return 'other';
  const [, first = ''] = /^[^\p{L}]*(\p{L}+)/u.exec(rest) ?? [];
  const isSaid =
    NUMBER_FILLERS.has(first) ||
    TYPING_WORDS.has(first) ||
    !/[\p{Script=Latin}\p{Script=Cyrillic}\p{Script=Greek}]/u.test(first);
  return isSaid || /^\s*[-–—:|(]/.test(rest) ? toRole(name) : 'unsure';
}

/** So many lines about a number are looked at. */
const MAX_LINES = 4;

/** A label or a heading, as against a whole sentence. */
const isLabel = (line: string) => !/[.!?,;。！？、，]\s*$/.test(line);

/** In a table the names may stand side by side, and the numbers below them in the same order. */
function findLabelPlace({ text, names, sentences }: ReadLetter, place: number): number {
  const hasName = ({ start, end }: Sentence) => wordsBetween(names, start, end).length > 0;
  const hasDigit = ({ start, end }: Sentence) => /\d/.test(text.slice(start, end));
  const isValue = (sentence?: Sentence) => sentence !== undefined && !hasName(sentence) && hasDigit(sentence);
  let first = place;
  while (place - first < MAX_LINES && isValue(sentences[first - 1])) first -= 1;
  let last = place;
  while (last - place < MAX_LINES && isValue(sentences[last + 1])) last += 1;
  const count = last - first + 1;
  const labels = sentences.slice(Math.max(0, first - count), first);
  const areSideBySide =
    count > 1 &&
    labels.length === count &&
    labels.every(
      (label) => hasName(label) && !hasDigit(label) && isLabel(text.slice(label.start, label.end)),
    );
  return areSideBySide ? place - count : place - 1;
}

/** What the lines about a number say that stands alone. `isUnclear` where something unknown names it already. */
function judgeAround(letter: ReadLetter, place: number, isUnclear: boolean): NumberRole {
  const { text, names, sentences } = letter;
  const { start: numberStart, end: numberEnd } = sentences[place]!;
  let role: NumberRole = isUnclear ? 'unsure' : 'code';
  for (let index = findLabelPlace(letter, place); index >= Math.max(0, place - MAX_LINES); index -= 1) {
    const { start, end } = sentences[index]!;
    if (numberStart - end > RANGE) break;
    const line = text.slice(start, end);
    const said = judgeFront(letter, start, end, true);
    if (said === 'unsure') return said;
    if (said === 'code') return role;
    if (said === 'other' && isLabel(line)) return said;
    if (!said && hasLetters(line) && isLabel(line)) role = 'unsure';
  }
  const [name] = wordsBetween(names, numberEnd, numberEnd + RANGE_BEHIND);
  if (!name || name.role === 'other') return 'other';
  return isCode(name) ? role : 'unsure';
}

/** "[Harbour]", "Hi Alice," */
const OPENING = /^\s*(?:[[【(][^\])】]*[\])】]|[^\d,:]{2,30},(?=\s*$))\s*/;

/** "Use 604118", "Bitte geben Sie 604118" */
const isInstruction = (before: string): boolean =>
  (before.match(/\p{L}+/gu) ?? []).every((word) => TYPING_WORDS.has(word) || NUMBER_FILLERS.has(word));

const COPULA = /^ (?:is|ist|est|es|é|è|är|er|to|adalah|là|—|–|-) /;

export interface NumberPlace {
  start: number;
  end: number;
}

function findSentence(sentences: readonly Sentence[], start: number): number {
  let place = 0;
  for (let behind = sentences.length; behind - place > 1; ) {
    const middle = (place + behind) >> 1;
    if (sentences[middle]!.start <= start) place = middle;
    else behind = middle;
  }
  return place;
}

/** What the sentence of a number says of it; nothing where the number stands alone. */
function judgeSentence(
  letter: ReadLetter,
  { start, end }: NumberPlace,
  sentence: Sentence,
): NumberRole | undefined {
  const { text } = letter;
  const from = Math.max(sentence.start, start - RANGE);
  const until = Math.max(end, Math.min(sentence.end, end + RANGE_BEHIND));
  const inFront = judgeFront(letter, from, start, false);
  if (inFront === 'code') return inFront;
  // A preview has no lines: "Use this code Hi Alice, 604118 is your code"
  const isSaidBehind = !inFront || COPULA.test(text.slice(end, until));
  const behind = isSaidBehind ? judgeBehind(letter, end, until) : undefined;
  if (inFront) return behind === 'code' ? behind : inFront;
  const before = text.slice(from, start).replace(OPENING, '');
  if (isFiller(before)) return behind;
  if (isInstruction(before)) return behind === 'code' ? behind : 'unsure';
  return introduces(before) ? behind : 'other';
}

/** Answers what the numbers of a text are. */
export function createNumberReader(original: string): (number: NumberPlace) => NumberRole {
  const text = foldCase(original);
  const letter = { text, names: NUMBER_WORDS(text), sentences: listSentences(text) };
  return (number) => {
    const place = findSentence(letter.sentences, number.start);
    const sentence = letter.sentences[place]!;
    const said = judgeSentence(letter, number, sentence);
    if (said) return said;
    const hasOtherName = !isFiller(text.slice(sentence.start, number.start).replace(OPENING, ''));
    return judgeAround(letter, place, hasOtherName);
  };
}
