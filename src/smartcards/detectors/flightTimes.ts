import { findLastEnd, foldCase } from '../wordSearch';
import { ARRIVAL_WORDS, CURRENT_WORDS, DEPARTURE_WORDS, FORMER_WORDS, PREPARATION_WORDS } from './tripWords';

/** "10:45 Amsterdam" is no time in the morning. */
const TIME_PATTERN = /(?<![\d:])(?:2[0-3]|[01]?\d):[0-5]\d(?:\s?[ap]\.?m(?!\p{L})\.?)?(?![\d:])/giu;
/** So far in front of a time it is said what it is. */
const LABEL_RANGE = 40;
/** So near to an airport its time stands in a table. */
const PLACE_RANGE = 60;

export interface FlightTimes {
  departure?: string;
  arrival?: string;
}

interface FoundTime {
  text: string;
  start: number;
  end: number;
  role?: 'departure' | 'arrival';
}

/** The times of a text but former ones and those of boarding and the like; the last word in front of each tells what it is. */
function listTimes(body: string): FoundTime[] {
  const times: FoundTime[] = [];
  let done = 0;
  /** "Old: 07:20 – 09:35" */
  let isFormer = false;
  for (const { 0: text, index: start } of body.matchAll(TIME_PATTERN)) {
    const before = foldCase(body.slice(Math.max(done, start - LABEL_RANGE), start));
    done = start + text.length;
    const departure = findLastEnd(before, DEPARTURE_WORDS);
    const arrival = findLastEnd(before, ARRIVAL_WORDS);
    if (findLastEnd(before, PREPARATION_WORDS) > Math.max(departure, arrival)) continue;
    const sentence =
      before
        .split(/[.!?]\s|\n/)
        .filter((part) => /\S/.test(part))
        .at(-1) ?? '';
    const former = findLastEnd(sentence, FORMER_WORDS);
    const current = findLastEnd(sentence, CURRENT_WORDS);
    if (former || current || departure || arrival) isFormer = former > current;
    if (isFormer) continue;
    // In a table the labels stand side by side, and the times below them.
    const role = departure && arrival ? undefined : departure ? 'departure' : arrival ? 'arrival' : undefined;
    times.push({ text, start, end: done, role });
  }
  return times;
}

/**
 * In a table each airport has its time in front of it or behind it, always as many lines away. Answers with the times when
 * they stand in front, and with none when nobody can tell.
 */
function findTimesInFront(
  body: string,
  times: readonly FoundTime[],
  [from, to]: readonly [number, number],
): FlightTimes | undefined {
  const [departure] = times.filter(({ end }) => end <= from && from - end <= PLACE_RANGE).slice(-1);
  const [arrival, other] = times.filter(({ start }) => start > from && start < to);
  if (!departure || !arrival || other) return undefined;
  const countLines = (start: number, end: number) => body.slice(start, end).split('\n').length;
  const inFront = countLines(departure.end, from);
  if (inFront !== countLines(arrival.end, to)) return undefined;
  const behind = countLines(from, arrival.start);
  const next = times.find(({ start }) => start > to && start - to <= PLACE_RANGE);
  if (next && behind === countLines(to, next.start) && behind <= inFront)
    return behind === inFront ? {} : undefined;
  return { departure: departure.text, arrival: arrival.text };
}

/**
 * When a flight leaves and lands. `places` is where its airports stand, if they do: a time in front of them may be that of
 * the booking.
 */
export function findFlightTimes(body: string, places?: readonly [number, number]): FlightTimes {
  const all = listTimes(body);
  const [from, to] = places ?? [0, 0];
  const inFront = from < to ? findTimesInFront(body, all, [from, to]) : undefined;
  if (inFront) return inFront;
  const lineStart = body.lastIndexOf('\n', from - 1) + 1;
  const times: FlightTimes = {};
  for (const { text, start, role } of all) {
    if (start < (role === 'departure' ? lineStart : from)) continue;
    if (role === 'arrival' || times.departure) times.arrival ??= text;
    else times.departure = text;
  }
  return times;
}
