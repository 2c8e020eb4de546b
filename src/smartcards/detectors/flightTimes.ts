import type { ReadMoment } from '../roles/moments';
import { parseLooseDate } from '../trips/tripDates';
import type { MessageText } from './types';

/** So near to an airport its time stands in a table. */
const PLACE_RANGE = 60;
/** So far behind the route a time without a name is still the flight's, and so far behind the departure the landing. */
const DEPARTURE_RANGE = 300;
const ARRIVAL_RANGE = 160;
/** So far in front of the route its day may stand, and times that are said to be the flight's. */
const RANGE_BEFORE = 200;
const DAY_RANGE_BEHIND = 160;
const DAY_MS = 86_400_000;

export interface FlightTimes {
  departure?: string;
  arrival?: string;
}

/** Where a flight stands in a text. */
export interface FlightPlace {
  start: number;
  /** Of its airports. */
  airports?: readonly [number, number];
}

/**
 * In a table each airport has its time in front of it or behind it, always as many lines away. Answers with the times when
 * they stand in front, and with none when nobody can tell.
 */
function findTimesInFront(
  body: string,
  times: readonly ReadMoment[],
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

/** "Doors close at 06:05": in the next sentence a time without a role is something else, in a table it follows its town. */
function isInOtherSentence(body: string, departure: ReadMoment, { start }: ReadMoment): boolean {
  const between = body.slice(departure.end, start);
  const line = between.slice(between.lastIndexOf('\n') + 1);
  return /[.!?]\s/.test(line) || (line.match(/(?<!\p{L})\p{Ll}{3,}/gu) ?? []).length > 1;
}

/** When a flight leaves and lands. What has another role is out; without one the place decides. */
export function findFlightTimes(
  body: string,
  moments: readonly ReadMoment[],
  { start: from, airports }: FlightPlace,
): FlightTimes {
  const all = moments.filter(
    ({ kind, role }) => kind === 'time' && role !== 'other' && role !== 'preparation',
  );
  const inFront = airports && airports[0] < airports[1] ? findTimesInFront(body, all, airports) : undefined;
  if (inFront) return inFront;
  let departure: ReadMoment | undefined;
  let arrival: ReadMoment | undefined;
  for (const time of all) {
    const { start, role } = time;
    if (start < (role ? from - RANGE_BEFORE : from)) continue;
    if (role === 'arrives') arrival ??= time;
    else if (!departure && (role || start - from <= DEPARTURE_RANGE)) departure = time;
    else if (
      !role &&
      departure &&
      start - departure.end <= ARRIVAL_RANGE &&
      !isInOtherSentence(body, departure, time)
    )
      arrival ??= time;
  }
  return { departure: departure?.text, arrival: arrival?.text };
}

/**
 * The day on which a flight leaves: the first one about its route that isn't said to be another, such as that of the booking.
 * One that had come when the letter was written gives way to a later one.
 */
export function findFlightDay(
  moments: readonly ReadMoment[],
  { start: from }: FlightPlace,
  writtenOn: MessageText['date'],
): string | undefined {
  const days = moments.filter(
    ({ kind, role, start }) =>
      kind === 'day' && role !== 'other' && role !== 'arrives' && start >= from - RANGE_BEFORE,
  );
  const writtenAt = new Date(writtenOn ?? '').getTime();
  if (Number.isNaN(writtenAt)) return (days.find(({ role }) => role) ?? days[0])?.text;
  const toCome = days.filter(({ text }) => (parseLooseDate(text, writtenAt) ?? 0) > writtenAt - DAY_MS);
  const later = toCome.filter(
    ({ text, start }) =>
      start <= from + DAY_RANGE_BEHIND && (parseLooseDate(text, writtenAt) ?? 0) > writtenAt,
  );
  return (later.find(({ role }) => role) ?? later[0] ?? toCome[0] ?? days[0])?.text;
}
