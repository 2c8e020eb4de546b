import { foldCase } from '../wordSearch';
import { type RoleWord, wordsBetween } from './roleWords';
import { listSentences, type Sentence } from './sentences';
import { listWords, MOMENT_FILLERS } from './smallWords';
import { listMoments, type Moment } from './writtenMoments';

/**
 * What a day or time is for. `preparation` is the time to be ready, such as boarding. `other` is no part of the
 * journey, such as the day of the booking.
 */
export type MomentRole = 'leaves' | 'arrives' | 'preparation' | 'other';

export interface ReadMoment extends Moment {
  /** What the text says about it. Without a role, the position has to decide. */
  role?: MomentRole;
}

type Word = RoleWord<MomentRole | 'limit'>;

/** A word shorter than this has to stand right in front of its day or time. */
const SHORT_WORD = 5;
/**
 * How many words may stand between. A word that makes a day or time part of the journey has to be nearer than one that
 * leaves it out: "Check in at the Grand on 2 October" may be a tip.
 */
const MAX_WORDS_BETWEEN = { leaves: 1, arrives: 1, preparation: 3, other: 3, limit: 3 };
/** A word explains a day or time up to this distance. */
const RANGE = 60;
/** The heading of a day or time stands at most this many lines above it. */
const MAX_LINES = 3;
const MAX_LABEL_LENGTH = 40;

const countOthers = (text: string): number =>
  listWords(text).filter((word) => !MOMENT_FILLERS.has(word)).length;

interface ParsedText {
  text: string;
  words: readonly Word[];
  sentences: readonly Sentence[];
}

const isNear = (text: string, word: Word, start: number): boolean =>
  countOthers(text.slice(word.end, start)) <=
  (word.end - word.start < SHORT_WORD ? 0 : MAX_WORDS_BETWEEN[word.role]);

/**
 * The role that the words between `start` and `end` give to what follows. The last word decides; in front of a word
 * such as "by", the word before it.
 */
function findRoleInFront(
  { text, words }: Pick<ParsedText, 'text' | 'words'>,
  start: number,
  end: number,
): MomentRole | undefined {
  const near = wordsBetween(words, Math.max(start, end - RANGE), end).filter((word) =>
    isNear(text, word, end),
  );
  const last = near.at(-1);
  if (!last) return undefined;
  if (last.role !== 'limit') return last.role;
  // "Check-out by 11:00", but not "Check in online before 10 March"
  const name = near.at(-2);
  if (!name || name.role === 'limit' || countOthers(text.slice(name.end, last.start)) > 0) return 'other';
  return name.role;
}

/** The word that explains a day or time from behind: "07:20発", "07:20 departure". */
function findWordBehind(
  { text, words }: ParsedText,
  start: number,
  end: number,
): RoleWord<MomentRole> | undefined {
  const [word] = wordsBetween(words, start, end);
  const gap = text.slice(start, word?.start);
  // Such a word belongs to the next time: "(by 10 am)".
  if (!word || word.role === 'other' || word.role === 'limit') return undefined;
  return !/[,;:、，]/.test(gap) && countOthers(gap) === 0 ? { ...word, role: word.role } : undefined;
}

/** The roles that the headings right above a line give, from top to bottom. */
function listRolesAbove({ text, words, sentences }: ParsedText, place: number, from: number): MomentRole[] {
  const found: MomentRole[] = [];
  let others = 0;
  for (let index = place - 1; index >= 0 && others < MAX_LINES; index -= 1) {
    const { start, end } = sentences[index]!;
    const line = text.slice(start, end).trim();
    if (start < from || line.length > MAX_LABEL_LENGTH || /[.!?,]$/.test(line)) break;
    const role = findRoleInFront({ text, words }, start, end);
    if (role && role !== found[0]) found.unshift(role);
    if (role) continue;
    // Headings stand in adjacent lines. Other lines, such as towns, may only stand below them.
    if (found.length > 0) break;
    others += 1;
  }
  return found;
}

const isPair = (roles: readonly MomentRole[]) => roles.includes('leaves') && roles.includes('arrives');

/**
 * Finds the days and times of a text and what each is for: by the words on its line, else by the headings above. In a
 * table several headings may follow each other, and then their values in the same order.
 */
export function readMoments(original: string, findWords: (folded: string) => Word[]): ReadMoment[] {
  const moments = listMoments(original);
  if (moments.length === 0) return [];
  const text = foldCase(original);
  const parsed = { text, words: findWords(text), sentences: listSentences(text) };
  const read: ReadMoment[] = [];
  /** The roles of the last headings, which count until new ones follow. */
  let headings: MomentRole[] = [];
  const below = { day: 0, time: 0 };
  const left = { day: 0, time: 0 };
  for (const { kind } of moments) left[kind] += 1;
  let place = 0;
  let done = 0;
  for (const [index, moment] of moments.entries()) {
    const { kind, start, end } = moment;
    while (place + 1 < parsed.sentences.length && parsed.sentences[place + 1]!.start <= start) place += 1;
    const sentence = parsed.sentences[place]!;
    const from = Math.max(sentence.start, done);
    const previous = read.at(-1);
    done = end;
    left[kind] -= 1;
    const add = (role?: MomentRole) => read.push({ ...moment, role });

    const inFront = findRoleInFront(parsed, from, start);
    if (inFront) {
      add(inFront);
      continue;
    }
    const stands = countOthers(text.slice(from, start)) === 0;
    if (stands && previous && from > sentence.start) {
      const isSame = previous.kind === kind;
      add(isSame && (previous.role === 'leaves' || previous.role === 'arrives') ? undefined : previous.role);
      continue;
    }
    const next = moments[index + 1];
    const behind = stands ? findWordBehind(parsed, end, Math.min(sentence.end, end + RANGE)) : undefined;
    const isOfNext =
      behind &&
      next &&
      next.start < sentence.end &&
      next.start > behind.end &&
      !findWordBehind(parsed, next.end, sentence.end);
    if (behind && !isOfNext) {
      done = behind.end;
      add(behind.role);
      continue;
    }
    if (!stands) {
      add();
      continue;
    }
    const above = listRolesAbove(parsed, place, previous?.end ?? 0);
    if (above.length > 0) {
      headings = above;
      below.day = 0;
      below.time = 0;
    }
    const count = below[kind] + 1 + left[kind];
    // The heading "Boarding" explains a time, and not the day of the journey.
    if (kind === 'day' && headings.length === 1 && headings[0] === 'preparation') add();
    else if (headings.length === 1) add(headings.pop());
    else if (count >= headings.length) add(headings[below[kind]]);
    else add(isPair(headings) ? undefined : headings.at(-1));
    below[kind] += 1;
  }
  return read;
}
