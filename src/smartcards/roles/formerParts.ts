import { foldCase } from '../wordSearch';
import { CHANGE_WORDS } from './formerWords';
import type { RoleWord } from './roleWords';
import { listSentences, type Sentence } from './sentences';
import { listMoments } from './writtenMoments';

/**
 * Letters of change say what was beside what is: the old code and the new one, both times of a flight. What they call old
 * themselves is taken out here, so that nobody has to tell the two apart again.
 */

type ChangeWord = RoleWord<ReturnType<typeof CHANGE_WORDS>[number]['role']>;

/** A label has no more characters. */
const MAX_LABEL_LENGTH = 40;
/** So far behind a heading things are still under it. */
const MAX_UNDER_HEADING = 12;
/** So near a new time follows the planned one. */
const NEXT_PLAN_RANGE = 160;

const DIGIT = /\d/;
/** A time or a day, and not just any number. */
const MOMENT = /\d[:.h時点：]\s?\d|\d{1,2}\.? ?(?:de )?\p{L}{3,}|\d月/u;
const BETWEEN_TWO = /\s(?:to|auf|à|au|a|al|alle|ao|para|naar|til|till|na|на|ke|menjadi|sang|thành)\s/gu;

interface Part extends Sentence {
  text: string;
  words: ChangeWord[];
  /** Names what stands below it, and nothing else. */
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

/** "Before: 07:20", or "Before" above it. */
const isLabel = ({ text, start }: Part, word: ChangeWord): boolean =>
  !text.slice(0, word.start - start).trim() && /^\s*(?:[:：]|$)/.test(text.slice(word.end - start));

type Validity = 'former' | 'current' | undefined;

function getValidity(part: Part, word: ChangeWord, isReplaced: (from: number) => boolean): Validity {
  const { role } = word;
  if (role === 'before' || role === 'after') {
    if (!isLabel(part, word)) return undefined;
    return role === 'before' ? 'former' : 'current';
  }
  if (role === 'planned') return isReplaced(word.end) ? 'former' : undefined;
  if (role === 'former' || role === 'changedFrom') return 'former';
  return role === 'current' || role === 'moved' ? 'current' : undefined;
}

type Span = [start: number, end: number];

/** "Leaves on 12 March at 07:20, will now depart at 08:05": only the time is another one. */
function findMovedMoments({ start, text }: Part, word: ChangeWord): Span[] {
  const place = word.start - start;
  const moments = listMoments(text);
  const next = moments.filter((moment) => moment.start > place);
  const isNewDay = next.some(({ kind }) => kind === 'day');
  return moments
    .filter(({ kind, end }) => next.length > 0 && end <= place && (kind === 'time' || isNewDay))
    .map((moment) => [start + moment.start, start + moment.end]);
}

/** Within one sentence. */
function findFormerSpans(part: Part, isReplaced: (from: number) => boolean): Span[] {
  const spans: Span[] = [];
  let formerSince: number | undefined;
  for (const word of part.words) {
    if (word.role === 'ended') spans.push([part.start, word.start]);
    if (word.role === 'moved') spans.push(...findMovedMoments(part, word));
    const validity = getValidity(part, word, isReplaced);
    if (validity === 'former') formerSince ??= word.start;
    if (word.role === 'changedFrom') {
      BETWEEN_TWO.lastIndex = word.end - part.start;
      const change = BETWEEN_TWO.exec(part.text);
      if (change) spans.push([word.start, part.start + change.index]);
      if (change) formerSince = undefined;
    }
    if (validity !== 'current' || formerSince === undefined) continue;
    spans.push([formerSince, word.start]);
    formerSince = undefined;
  }
  if (formerSince !== undefined) spans.push([formerSince, part.end]);
  return spans;
}

/** "12 March 2027" and "13 April 2027" look alike. */
const getShape = ({ text }: Part) =>
  text
    .trim()
    .replace(/\p{L}+/gu, 'a')
    .replace(/\d+/g, '1');

/** In two columns the old and the new stand side by side. Days and times that are no pair are both left out. */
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

/** What stands below "Old flight", up to "New flight". */
function findFormerBlock(parts: readonly Part[], heading: number): Span[] {
  const rest = parts.slice(heading + 1, heading + 1 + MAX_UNDER_HEADING);
  const next = rest.findIndex(({ words }) =>
    words.some(({ role }) => role !== 'nothing' && role !== 'planned'),
  );
  const under = rest.slice(0, next === -1 ? 1 : next);
  return under.map(({ start, end }) => [start, end]);
}

function listFormerSpans(folded: string, words: readonly ChangeWord[]): Span[] {
  const parts = listParts(folded, words);
  const newPlans = words.filter(
    ({ role, end }) =>
      (role === 'current' || role === 'moved') && MOMENT.test(folded.slice(end, end + MAX_LABEL_LENGTH)),
  );
  const isReplaced = (from: number) =>
    newPlans.some(({ start }) => start >= from && start - from <= NEXT_PLAN_RANGE);
  const validities = parts.map((part) =>
    part.words.reduce<Validity>((last, word) => getValidity(part, word, isReplaced) ?? last, undefined),
  );
  return parts.flatMap((part, index) => {
    if (part.words.length === 0) return [];
    if (!part.isHeading) return findFormerSpans(part, isReplaced);
    const [own, next] = [validities[index], parts[index + 1]?.isHeading ? validities[index + 1] : undefined];
    if (own && next && own !== next) return findFormerColumn(parts, index + 2, own === 'former');
    const isInColumn = index > 0 && parts[index - 1]!.isHeading && own && validities[index - 1];
    return own === 'former' && !isInColumn ? findFormerBlock(parts, index) : [];
  });
}

/** The text with blanks in place of what no longer holds; every other character keeps its place. */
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
