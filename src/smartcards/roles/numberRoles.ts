import { foldCase } from '../wordSearch';
import {
  hasOtherLabel,
  introduces,
  isCode,
  isFiller,
  judgeNameInFront,
  type NumberRole,
  type ParsedText,
  toRole,
} from './nameInFront';
import { NUMBER_WORDS } from './numberWords';
import { wordsBetween } from './roleWords';
import { listSentences, type Sentence } from './sentences';
import { DETERMINERS, listWords, NUMBER_FILLERS, TYPING_WORDS } from './smallWords';

/** Words explain a number up to this distance. */
const RANGE = 160;
const RANGE_BEHIND = 106;

const hasLetters = (text: string) => /\p{L}/u.test(text);

/** The period for which a code is valid may also follow right behind it. */
const VALIDITY =
  /^[^\p{L}]*(?:\d+ ?\p{L}+|expire|valid|is valid|gültig|gilt|vál|val|expir|ważn|geçerli|действ|діє|berlaku|有效|有効|유효)/u;

/** What the words behind a number say about it: "604118 is your code", "1204 people have voted". */
function judgeBehind({ text, names }: ParsedText, start: number, end: number): NumberRole | undefined {
  const rest = text.slice(start, end);
  if (!hasLetters(rest)) return undefined;
  const [name] = wordsBetween(names, start, end);
  if (!name) return VALIDITY.test(rest) ? undefined : 'other';
  // The name belongs to the next number: "Errors: 9173 (code 5021)".
  const isOfNext = /^[^\p{L}]*\d{3}/u.test(text.slice(name.end, end + RANGE_BEHIND));
  if (name.role === 'other' || isOfNext) return 'other';
  const [, first = ''] = /^[^\p{L}]*(\p{L}+)/u.exec(rest) ?? [];
  const isSaid =
    !hasLetters(text.slice(start, name.start)) ||
    NUMBER_FILLERS.has(first) ||
    DETERMINERS.has(first) ||
    TYPING_WORDS.has(first) ||
    !/[\p{Script=Latin}\p{Script=Cyrillic}\p{Script=Greek}]/u.test(first);
  return isSaid || /^\s*[-–—:|(]/.test(rest) ? toRole(name) : 'unsure';
}

const COPULA = /^\s?(?:is|ist|est|es|é|è|är|er|to|adalah|là|—|–|-)\s/;

/**
 * The role of a number with an unknown label. It is a code only if the label is a heading or the sender's name, and the
 * words behind it name a code: "Harbour Pay: 604118 is your code".
 */
function judgeUnderName(parsed: ParsedText, start: number, end = start): NumberRole {
  if (judgeBehind(parsed, start, end) !== 'code') return 'other';
  return COPULA.test(parsed.text.slice(start, end)) ? 'code' : 'unsure';
}

/** At most this many lines around a number are read. */
const MAX_LINES = 4;

/** Whether a line is a label or a heading, and not a sentence. Few words with a full stop are shortened: "Polisnr." */
const isLabel = (line: string) =>
  !/[.!?,;。！？、，]\s*$/.test(line) || /^\s*(?:\S+ ){0,2}\S+\.\s*$/.test(line);

/**
 * The line with a number's label: usually the one above. In a table several labels may follow each other, and then
 * their numbers in the same order.
 */
function findLabelPlace({ text, names, sentences }: ParsedText, place: number): number {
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

/** What the lines around a number say that stands alone on its line. */
function judgeAround(parsed: ParsedText, place: number): NumberRole {
  const { text, names, sentences } = parsed;
  const { start: numberStart, end: numberEnd } = sentences[place]!;
  let role: NumberRole = 'code';
  const labelPlace = findLabelPlace(parsed, place);
  for (let index = labelPlace; index >= Math.max(0, place - MAX_LINES); index -= 1) {
    const { start, end } = sentences[index]!;
    if (numberStart - end > RANGE) break;
    const line = text.slice(start, end);
    const said = judgeNameInFront(parsed, start, end, true);
    if (said === 'unsure') return said;
    if (said === 'code') return role;
    if (said === 'other' && isLabel(line)) return said;
    if (said || !hasLetters(line) || !isLabel(line)) continue;
    // "Docket", but also "Harbour Pay" or "Welcome"
    if (index === labelPlace && !/[@\d]/.test(line))
      return judgeUnderName(parsed, numberEnd, sentences[place + 1]?.end);
    role = 'unsure';
  }
  const [name] = wordsBetween(names, numberEnd, numberEnd + RANGE_BEHIND);
  if (!name || name.role === 'other') return 'other';
  return isCode(name) ? role : 'unsure';
}

/** What a message may begin with: "[Harbour]", "Hi Alice,". */
const OPENING = /^\s*(?:[[【(][^\])】]*[\])】]|[^\d,:]{2,30},(?=\s*$))\s*/;

/** Whether the words ask to type in the number: "To go on, use 604118", "Bitte geben Sie 604118". */
const isInstruction = (before: string): boolean => {
  const words = listWords(before.slice(before.lastIndexOf(',') + 1));
  return (
    words.some((word) => TYPING_WORDS.has(word)) &&
    words.every((word) => TYPING_WORDS.has(word) || NUMBER_FILLERS.has(word))
  );
};

/** "Enter this code to sign in" */
const asksToType = (behind: string): boolean =>
  TYPING_WORDS.has(listWords(behind)[0] ?? '') || /入力|[输輸]入|입력/.test(behind);

interface NumberPlace {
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

/** What its sentence says about a number; `undefined` if the number stands alone. */
function judgeSentence(
  parsed: ParsedText,
  { start, end }: NumberPlace,
  sentence: Sentence,
): NumberRole | undefined {
  const { text } = parsed;
  const from = Math.max(sentence.start, start - RANGE);
  const until = Math.max(end, Math.min(sentence.end, end + RANGE_BEHIND));
  if (hasOtherLabel(parsed, start)) {
    const role = judgeUnderName(parsed, end, until);
    // In "Docket: 604118 Your code follows by post", another line begins behind the number.
    return role === 'unsure' && !asksToType(text.slice(end, until)) ? 'other' : role;
  }
  const inFront = judgeNameInFront(parsed, from, start, false);
  if (inFront === 'code') return inFront;
  // A preview joins all lines, so the words behind may explain the number better: "Use this code Hi Alice, 604118 is
  // your code".
  const isSaidBehind = !inFront || COPULA.test(text.slice(end, until));
  const behind = isSaidBehind ? judgeBehind(parsed, end, until) : undefined;
  if (inFront) return behind === 'code' ? behind : inFront;
  const before = text.slice(from, start).replace(OPENING, '');
  if (isFiller(before)) return behind;
  if (isInstruction(before)) return behind === 'code' ? behind : 'unsure';
  return introduces(before) ? behind : 'other';
}

/** Reads a text and returns a function that tells the role of each number in it. */
export function createNumberReader(original: string): (number: NumberPlace) => NumberRole {
  const text = foldCase(original);
  const parsed = { original, text, names: NUMBER_WORDS(text), sentences: listSentences(text) };
  return (number) => {
    const place = findSentence(parsed.sentences, number.start);
    const sentence = parsed.sentences[place]!;
    const said = judgeSentence(parsed, number, sentence);
    if (said) return said;
    const isAlone = isFiller(text.slice(sentence.start, number.start).replace(OPENING, ''));
    return isAlone ? judgeAround(parsed, place) : 'other';
  };
}
