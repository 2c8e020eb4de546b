import { foldCase } from '../wordSearch';
import { CHANGE_WORDS } from './formerWords';
import type { RoleWord } from './roleWords';
import { listSentences, type Sentence } from './sentences';
import { CHANGE_LINKS, MOMENT_FILLERS } from './smallWords';
import { listMoments, type Moment } from './writtenMoments';

/**
 * Messages about a change name the old value beside the new one: two codes, or two times of a flight. This file blanks
 * out what the message itself calls old, so that the detectors see only what is valid.
 */

type ChangeWord = RoleWord<ReturnType<typeof CHANGE_WORDS>[number]['role']>;

/** A longer line is no label. */
const MAX_LABEL_LENGTH = 40;
/** A heading covers at most this many lines below it. */
const MAX_UNDER_HEADING = 12;
/** A new time replaces the planned one only if it follows within this distance. */
const NEXT_PLAN_RANGE = 160;
const MAX_WORDS_BETWEEN = 4;

const DIGIT = /\d/;
/** Matches a time or a day, but no other number. */
const MOMENT = /\d[:.h時点：]\s?\d|\d{1,2}\.? ?(?:de )?\p{L}{3,}|\d月/u;

interface Part extends Sentence {
  text: string;
  words: ChangeWord[];
  /** Whether the line only names what stands below it. */
  isHeading: boolean;
}

function listParts(folded: string, words: readonly ChangeWord[]): Part[] {
  let next = 0;
  return listSentences(folded).map(({ start, end }) => {
    const text = folded.slice(start, end);
    const own: ChangeWord[] = [];
    while (next < words.length && words[next]!.start < end) own.push(words[next++]!);
    const isHeading = !DIGIT.test(text) && text.trim().length <= MAX_LABEL_LENGTH && !/[.!?]\s*$/.test(text);
    return { start, end, text, words: own, isHeading };
  });
}

/** Whether the word is a label: "Before: 07:20", or "Before" alone on the line above. */
const isLabel = ({ text, start }: Part, word: ChangeWord): boolean =>
  !text.slice(0, word.start - start).trim() && /^\s*(?:[:：]|$)/.test(text.slice(word.end - start));

type Validity = 'former' | 'current' | undefined;

function getValidity(part: Part, { role, start, end }: ChangeWord): Validity {
  if (role === 'former' || role === 'current') return role;
  if (role !== 'before' && role !== 'after') return undefined;
  if (!isLabel(part, { role, start, end })) return undefined;
  return role === 'before' ? 'former' : 'current';
}

type Span = [start: number, end: number];

/** Whether the words in front of a day or time say that it replaces another one: "to", "auf Samstag, den". */
function followsLink(before: string): boolean {
  const words = before.match(/\p{Script=Han}|\p{L}+|[→➔⇒]|->/gu) ?? [];
  for (let index = words.length - 1; index >= 0; index -= 1) {
    if (CHANGE_LINKS.has(words[index]!)) return true;
    if (!MOMENT_FILLERS.has(words[index]!)) return false;
  }
  return false;
}

/**
 * The days and times between `from` and `pivot` that are replaced by those behind `pivot`. A new time without a new day
 * leaves the day valid.
 */
function findReplaced(moments: readonly Moment[], pivot: number, from = 0): Moment[] {
  const next = moments.filter(({ start }) => start >= pivot);
  const isNewDay = next.some(({ kind }) => kind === 'day');
  const isNewTime = next.some(({ kind }) => kind === 'time');
  return moments.filter(
    ({ kind, start, end }) => start >= from && end <= pivot && (isNewDay || (isNewTime && kind === 'time')),
  );
}

/**
 * The positions at which a sentence goes on with what is new: "will now depart at 08:05", "moved from 07:20 to 08:05".
 */
function findPivots({ start, text, words }: Part, moments: readonly Moment[]): number[] {
  const pivots = words.filter(({ role }) => role === 'willLeave').map((word) => word.start - start);
  const next =
    words.some(({ role }) => role === 'changed') &&
    moments.find(
      ({ kind, start: place }, index) =>
        moments.slice(0, index).some((other) => other.kind === kind) &&
        followsLink(text.slice(moments[index - 1]!.end, place)),
    );
  return next ? [...pivots, next.start] : pivots;
}

/** The outdated parts of one sentence. */
function findFormerSpans(part: Part): Span[] {
  const { start, end, text, words } = part;
  const isChanged = words.some(
    ({ role }) => role === 'changed' || role === 'willLeave' || role === 'replaced',
  );
  const moments = isChanged ? listMoments(text) : [];
  const pivots = findPivots(part, moments);
  const spans = pivots.flatMap((pivot) =>
    findReplaced(moments, pivot).map((moment): Span => [start + moment.start, start + moment.end]),
  );
  let formerSince: number | undefined;
  const endFormer = (place: number) => {
    if (formerSince !== undefined) spans.push([formerSince, place]);
    formerSince = undefined;
  };
  for (const word of words) {
    if (word.role === 'ended') spans.push([start, word.start]);
    if (word.role === 'replaced') {
      const old = moments.filter(({ end: place }) => start + place <= word.start).at(-1);
      if (old) spans.push([start + old.start, start + old.end]);
    }
    const validity = getValidity(part, word);
    if (validity === 'former') formerSince ??= word.start;
    if (validity === 'current') endFormer(word.start);
  }
  const turn = pivots.find((pivot) => start + pivot > (formerSince ?? end));
  endFormer(turn === undefined ? end : start + turn);
  return spans;
}

/** Planned times are outdated only if new ones follow: "Scheduled: 07:20", "New time: 08:05". */
function findFormerPlans(folded: string, words: readonly ChangeWord[]): Span[] {
  return words.flatMap((word, index) => {
    if (word.role !== 'planned') return [];
    const next = words.slice(index + 1, index + 1 + MAX_WORDS_BETWEEN).find(({ role }) => role === 'current');
    if (!next || next.start - word.end > NEXT_PLAN_RANGE) return [];
    const text = folded.slice(word.end, next.end + MAX_LABEL_LENGTH);
    return findReplaced(listMoments(text), next.start - word.end).map(
      ({ start, end }): Span => [word.end + start, word.end + end],
    );
  });
}

/** The pattern of a text, which is the same for "12 March 2027" and "13 April 2027". */
const getShape = ({ text }: Part) =>
  text
    .trim()
    .replace(/\p{L}+/gu, 'a')
    .replace(/\d+/g, '1');

/**
 * The outdated parts below two headings, one for the old and one for the new. The values alternate. A day beside a time
 * is no such pair, so both are left out.
 */
function findFormerColumn(parts: readonly Part[], first: number, isOldFirst: boolean): Span[] {
  const spans: Span[] = [];
  const end = Math.min(parts.length, first + 2 * MAX_UNDER_HEADING) - 1;
  for (let index = first; index < end; index += 1) {
    const [one, other] = [parts[index]!, parts[index + 1]!];
    if (one.words.length > 0) break;
    if (!DIGIT.test(one.text) || !DIGIT.test(other.text)) continue;
    const arePair = getShape(one) === getShape(other);
    if (!arePair && !(MOMENT.test(one.text) && MOMENT.test(other.text))) continue;
    if (!arePair || isOldFirst) spans.push([one.start, one.end]);
    if (!arePair || !isOldFirst) spans.push([other.start, other.end]);
    index += 1;
  }
  return spans;
}

/** The lines between the headings "Old flight" and "New flight". */
function findFormerBlock(parts: readonly Part[], heading: number): Span[] {
  const rest = parts.slice(heading + 1, heading + 1 + MAX_UNDER_HEADING);
  const next = rest.findIndex(({ words }) =>
    words.some(({ role }) => role !== 'nothing' && role !== 'planned' && role !== 'changed'),
  );
  const under = rest.slice(0, next === -1 ? 1 : next);
  return under.map(({ start, end }) => [start, end]);
}

function listFormerSpans(folded: string, words: readonly ChangeWord[]): Span[] {
  const parts = listParts(folded, words);
  const validities = parts.map((part) =>
    part.words.reduce<Validity>((last, word) => getValidity(part, word) ?? last, undefined),
  );
  const spans = parts.flatMap((part, index) => {
    if (part.words.length === 0) return [];
    if (!part.isHeading) return findFormerSpans(part);
    const [own, next] = [validities[index], parts[index + 1]?.isHeading ? validities[index + 1] : undefined];
    if (own && next && own !== next) return findFormerColumn(parts, index + 2, own === 'former');
    const isInColumn = index > 0 && parts[index - 1]!.isHeading && own && validities[index - 1];
    return own === 'former' && !isInColumn ? findFormerBlock(parts, index) : [];
  });
  return [...spans, ...findFormerPlans(folded, words)];
}

/** The text with blanks in place of what is outdated, so that all positions stay the same. */
export function withoutFormerParts(text: string): string {
  const folded = foldCase(text);
  const words = CHANGE_WORDS(folded);
  if (words.every(({ role }) => role === 'current' || role === 'after' || role === 'nothing')) return text;
  let rest = '';
  let done = 0;
  for (const [start, end] of listFormerSpans(folded, words).sort(([a], [b]) => a - b)) {
    if (end <= done) continue;
    const from = Math.max(start, done);
    rest += text.slice(done, from) + text.slice(from, end).replace(/[^\n]/g, ' ');
    done = end;
  }
  return rest + text.slice(done);
}
