import { foldCase } from '../wordSearch';
import {
  introduces,
  isCode,
  isFiller,
  judgeNameInFront,
  type NumberRole,
  type ReadLetter,
  toRole,
} from './nameInFront';
import { NUMBER_WORDS } from './numberWords';
import { wordsBetween } from './roleWords';
import { listSentences, type Sentence } from './sentences';
import { NUMBER_FILLERS, TYPING_WORDS } from './smallWords';

/** So far from a number its words can stand. */
const RANGE = 160;
const RANGE_BEHIND = 106;

const hasLetters = (text: string) => /\p{L}/u.test(text);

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
    const said = judgeNameInFront(letter, start, end, true);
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
  const inFront = judgeNameInFront(letter, from, start, false);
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
