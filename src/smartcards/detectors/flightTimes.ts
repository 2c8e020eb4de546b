import { CHANGE_WORDS } from '../roles/formerWords';
import type { ReadMoment } from '../roles/momentRoles';
import { parseLooseDate, readClock } from '../trips/tripDates';
import { foldCase } from '../wordSearch';
import type { MessageText } from './types';

/** In a table, the time of an airport stands within this distance of it. */
const PLACE_RANGE = 60;
/**
 * A time that the text doesn't explain is the departure if it stands this near behind the route, and the arrival if it
 * stands this near behind the departure.
 */
const DEPARTURE_RANGE = 300;
const ARRIVAL_RANGE = 160;
/** The flight's day, and times that the text explains, may stand this far in front of the route. */
const RANGE_BEFORE = 200;
const DAY_RANGE_BEHIND = 160;
/** Between a day and the time of the departure: "9 July, departure 12:40". */
const DEPARTURE_GAP = 20;
const DAY_MS = 86_400_000;

const DURATION_PATTERN =
  /(\d{1,2})\s?(?:hours?|hrs?|h|час\p{L}*|ч|std\.?|год\.?)\s?(\d{1,2})\s?(?:minutes?|mins?|m|мин\p{L}*|хв\p{L}*)(?!\p{L})/iu;

interface FlightTimes {
  departure?: ReadMoment;
  arrival?: ReadMoment;
}

/** Where a flight stands in a text. */
interface FlightPlace {
  body: string;
  /** The days and times around it. */
  moments: readonly ReadMoment[];
  start: number;
  /** The positions of both airports in the text. */
  airports?: readonly [number, number];
}

/**
 * Tables put the time either in front of each airport or behind it, always at the same distance in lines. Or one row has
 * both times, and the next one both airports. Returns both times if they stand in front, no times if either is possible,
 * and `undefined` if they don't stand in front.
 */
function findTimesInFront(
  body: string,
  times: readonly ReadMoment[],
  [from, to]: readonly [number, number],
): FlightTimes | undefined {
  const [departure, first] = times.filter(({ end }) => end <= from && from - end <= PLACE_RANGE).reverse();
  const [arrival, other] = times.filter(({ start }) => start > from && start < to);
  const next = times.find(({ start }) => start > to && start - to <= PLACE_RANGE);
  const areInOneRow = first && departure && !body.slice(first.end, departure.start).trim();
  if (areInOneRow && !arrival && !next) return { departure: first, arrival: departure };
  if (!departure || !arrival || other) return undefined;
  const countLines = (start: number, end: number) => body.slice(start, end).split('\n').length;
  const inFront = countLines(departure.end, from);
  if (inFront !== countLines(arrival.end, to)) return undefined;
  const behind = countLines(from, arrival.start);
  if (next && behind === countLines(to, next.start) && behind <= inFront)
    return behind === inFront ? {} : undefined;
  return { departure, arrival };
}

/** Whether nothing between two times begins another flight: no other day or time, no number or airport. */
const isOfSameFlight = (body: string, moments: readonly ReadMoment[], first: ReadMoment, other: ReadMoment) =>
  !moments.some(({ start }) => start > first.start && start < other.start) &&
  !/[A-Z]{3}|[A-Z][A-Z\d] ?\d/.test(body.slice(first.end, other.start));

/** Words such as "planned" are searched this far in front of a time. */
const PLAN_RANGE = 40;
const isPlan = (text: string) => CHANGE_WORDS(foldCase(text)).some(({ role }) => role === 'planned');

/** Of two departures of one flight, the one that isn't only planned. If nothing tells them apart, neither counts. */
function chooseDeparture(body: string, first: ReadMoment, other: ReadMoment): ReadMoment | undefined {
  if (first.text === other.text) return first;
  const isFirstPlanned = isPlan(body.slice(Math.max(0, first.start - PLAN_RANGE), first.start));
  const isOtherPlanned = isPlan(body.slice(first.end, other.start));
  if (isFirstPlanned === isOtherPlanned) return undefined;
  return isFirstPlanned ? other : first;
}

/**
 * Whether the text in front of a time shows that it belongs to something else: "Doors close at 06:05", "(was 06:05)".
 * `isOneLine` allows any number of words if all stand on one line: "from Oslo (OSL) to Bergen (BGO) today at 07:20".
 */
function isApart(before: string, isOneLine = false): boolean {
  const line = before.slice(before.lastIndexOf('\n') + 1);
  const hasWords = (line.match(/(?<!\p{L})\p{Ll}{3,}/gu) ?? []).length > 1;
  return /(?:^|\p{L}{4}|\))[.!?]\s|\([^)]*$/u.test(line) || (hasWords && !(isOneLine && line === before));
}

/**
 * Finds the departure and the arrival. Times that the text explains otherwise are left out; for unexplained times the
 * position decides.
 */
function findTimes({ body, moments, start: from, airports }: FlightPlace): FlightTimes {
  const all = moments.filter(
    ({ kind, role }) => kind === 'time' && role !== 'other' && role !== 'preparation',
  );
  const inFront = airports && airports[0] < airports[1] ? findTimesInFront(body, all, airports) : undefined;
  if (inFront) return inFront;
  const routeEnd = Math.max(from, ...(airports ?? []));
  let departure: ReadMoment | undefined;
  let arrival: ReadMoment | undefined;
  for (const time of all) {
    const { start, role } = time;
    if (start < (role ? from - RANGE_BEFORE : from)) continue;
    if (role === 'arrives') arrival ??= time;
    else if (role) {
      if (departure && !isOfSameFlight(body, moments, departure, time)) continue;
      departure = departure?.role ? chooseDeparture(body, departure, time) : time;
      if (!departure) return { arrival };
    } else if (!departure) {
      const isOfRoute = start - from <= DEPARTURE_RANGE && !isApart(body.slice(routeEnd, start), true);
      if (isOfRoute && !arrival) departure = time;
    } else if (start - departure.end <= ARRIVAL_RANGE && !isApart(body.slice(departure.end, start)))
      arrival ??= time;
  }
  return { departure, arrival };
}

/**
 * Finds the day on which a flight leaves: the one beside its route or departure, else the first that the text doesn't
 * explain otherwise, such as the day of the booking. Days after the one on which the message was written are preferred.
 */
function findDay(
  { body, moments, start: from }: FlightPlace,
  departure: ReadMoment | undefined,
  writtenOn: MessageText['date'],
): string | undefined {
  const days = moments.filter(
    ({ kind, role, start }) => kind === 'day' && (!role || role === 'leaves') && start >= from - RANGE_BEFORE,
  );
  const isBesideRoute = ({ start }: ReadMoment) =>
    start > from && !/\n|[.!?]\s|。/.test(body.slice(from, start));
  const isBesideDeparture = ({ end }: ReadMoment) =>
    departure !== undefined && departure.start > end && departure.start - end <= DEPARTURE_GAP;
  const beside = days.find(isBesideRoute) ?? days.find(isBesideDeparture);
  const writtenAt = new Date(writtenOn ?? '').getTime();
  if (beside || Number.isNaN(writtenAt)) return (beside ?? days[0])?.text;
  const toCome = days.filter(({ text }) => (parseLooseDate(text, writtenAt) ?? 0) > writtenAt - DAY_MS);
  const later = toCome.find(
    ({ text, start }) =>
      start <= from + DAY_RANGE_BEHIND && (parseLooseDate(text, writtenAt) ?? 0) > writtenAt,
  );
  return (later ?? toCome[0] ?? days[0])?.text;
}

/**
 * The duration that the text names, unless the times contradict it, as they do if it is the time between two flights.
 * Time zones differ by full or half hours.
 */
function findDuration(body: string, { departure, arrival }: FlightTimes): number | undefined {
  const [, hours, minutes] = DURATION_PATTERN.exec(body) ?? [];
  if (!hours) return undefined;
  const duration = Number(hours) * 60 + Number(minutes);
  const [start, end] = [readClock(departure?.text), readClock(arrival?.text)];
  const rest = start && end ? end.minutes - start.minutes - duration : 0;
  return rest % 30 === 0 ? duration : undefined;
}

/** Finds when a flight leaves and arrives. What the text leaves open stays out. */
export function findFlightMoments(place: FlightPlace, writtenOn: MessageText['date']) {
  const times = findTimes(place);
  return {
    departureTime: times.departure?.text,
    arrivalTime: times.arrival?.text,
    durationMinutes: findDuration(place.body, times),
    dateText: findDay(place, times.departure, writtenOn),
  };
}
