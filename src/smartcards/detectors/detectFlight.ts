import { withoutFormerParts } from '../roles/formerParts';
import { withoutMailHeaders } from '../roles/mailHeaders';
import { type ReadMoment, readMoments } from '../roles/momentRoles';
import { FLIGHT_MOMENTS } from '../roles/momentWords';
import type { FlightCard } from '../types';
import { foldCase } from '../wordSearch';
import { isAirport } from './airports';
import { findFlightMoments } from './flightTimes';
import { asksBack, findBookingReference, isOffer, PRICE } from './tripText';
import { CAR_WORDS, EXCLUDED_CODES, FLIGHT_KEYWORDS, TOWNLESS_WORDS } from './tripWords';
import type { MessageText } from './types';

const MAX_TEXT_LENGTH = 6000;
/** The label of a flight's number, such as "flight no.", is searched this far in front of it. */
const LABEL_RANGE = 25;
/** A number without a label is taken for the flight's if it is this near to the route. */
const ROUTE_RANGE = 160;
/** The flight's days and times are searched this far in front of the route and behind it. */
const MOMENTS_BEFORE = 300;
const MOMENTS_BEHIND = 1500;
/** Words about a rental car are searched this far in front of the first airport. */
const CAR_RANGE = 40;
const AIRPORT = '(?<![A-Za-z])([A-Z]{3})(?![A-Za-z])';
/** What may follow an airport's code: "T5", "07:20". */
const TERMINAL_AND_TIME = String.raw`(?: \(?T(?:erminal )?\d[A-Z]?\)?)?(?: \d{1,2}:\d\d(?: ?[AaPp][Mm])?)?`;
/** The ways in which routes are written: "LHR → LIS", "London LHR to New York JFK", "LHR T5 07:20 → LIS T1 10:05". */
const ROUTE_PATTERN = new RegExp(
  String.raw`${AIRPORT}${TERMINAL_AND_TIME}\s*(?:[→✈⟶➔➜➝⇒]\ufe0f?|->|–|—|-|>|to|до|nach|à|a|para|naar|na)\s*(?:\p{Lu}[\p{L}.'-]{1,20} ){0,3}${AIRPORT}`,
  'gu',
);
/** Short names of days and months. Some of them are also the codes of airports. */
const CALENDAR_CODE = /^(?:MON|TUE|WED|THU|FRI|SAT|SUN|JAN|FEB|MAR|APR|MAY|JUN|JUL|AUG|SEP|OCT|NOV|DEC)$/;
/** A route with a price behind it is an offer: "JFK - LAX $99". */
const PRICED_ROUTE_PATTERN = new RegExp(`^.{7,24}?${PRICE}`, 'iu');
/** The words between a route and a time: "DUB to BER in the evening, I think around 19:00". */
const WORDS_BEFORE_TIME = /^[^\n]*?(?=\d:\d\d)/;
const MAX_WORDS_BEFORE_TIME = 2;
const PARENTHESISED_CODE_PATTERN = /[(（]([A-Z]{3})[)）]/g;
/** Gates and seats look like short flight numbers: "A22". */
export const FLIGHT_NUMBER_PATTERN =
  /(?<![A-Za-z\d])(?![A-Z]\d\d(?!\d))([A-Z][A-Z\d]|\d[A-Z])\s?(\d{1,4})(?![A-Za-z\d]|:\d)/g;
const FLIGHT_NUMBER_LABEL_PATTERN =
  /(?:flight|flug|vol|vuelo|voo|volo|vlucht|uçuş|рейс|航班|便名|フライト|항공편|lotu|penerbangan|chuyến bay|رحلة|טיסה)(?:\s*(?:no\.?|number|nr\.?|номер|#))?\s*(?:[#:№：]\s*)?$/iu;
const CITY = String.raw`\p{Lu}[\p{L} '.]{1,28}`;
const CITY_PAIR_PATTERN = new RegExp(String.raw`^\s*(${CITY}?)\s+(?:-|–|—|→|>|to)\s+(${CITY})\s*$`, 'u');
/** A small word inside the name of a town: "Rio de Janeiro". */
const PARTICLE = /^(?:am|an|da|das|de|del|den|der|di|do|dos|en|la|le|les|na|of|on|sur|upon|на)$/;
const AIRLINE_PATTERN =
  /(?<!\p{L})(?:(?:\p{Lu}[\p{Ll}&.-]+ ){1,2}(?:Airways|Airlines|Air Lines|Airline|Aviation)|Aeroflot|S7 Airlines|Ryanair|easyJet|Wizz Air|AirAsia|Emirates|Lufthansa|Etihad|Pegasus|Air Astana|Utair|Аэрофлот|Победа|Уральские авиалинии|Ural Airlines|Azur Air|Red Wings)(?!\p{L})/u;

interface RouteMatch {
  from: string;
  to: string;
  /** The positions of both airports in the text. */
  places: [number, number];
}

/** `isPlace` tells which codes are airports. */
function findRoute(text: string, isPlace: (code: string) => boolean): RouteMatch | undefined {
  for (const { 1: from = '', 2: to = '', index } of text.matchAll(ROUTE_PATTERN)) {
    if (EXCLUDED_CODES.has(from) || EXCLUDED_CODES.has(to)) break;
    if (CALENDAR_CODE.test(from) && CALENDAR_CODE.test(to)) continue;
    if (isPlace(from) && isPlace(to)) return { from, to, places: [index, index] };
  }
  let first: RegExpExecArray | undefined;
  for (const match of text.matchAll(PARENTHESISED_CODE_PATTERN)) {
    const code = match[1]!;
    if (EXCLUDED_CODES.has(code) || !isPlace(code) || code === first?.[1]) continue;
    if (first) return { from: first[1]!, to: code, places: [first.index, match.index] };
    first = match;
  }
  return undefined;
}

/**
 * On tickets each airport's code stands on its own line, alone or with its town and time: "Lyon LYS", "SZX T3", "06:55
 * MUC München".
 */
const LISTED_CODE_PATTERN = new RegExp(
  String.raw`^(?:\d{1,2}:\d\d ?(?:[AP]M )?)?(?:[\p{L}.'’/-]{2,20} ){0,3}([A-Z]{3})${TERMINAL_AND_TIME}(?: [\p{L}.'’/-]{2,20}){0,3}$`,
  'gmu',
);

function findListedRoute(text: string): RouteMatch | undefined {
  const [from, to] = [...text.matchAll(LISTED_CODE_PATTERN)].filter(
    ({ 1: code = '' }) => isAirport(code) && !CALENDAR_CODE.test(code) && !EXCLUDED_CODES.has(code),
  );
  if (!from || !to || from[1] === to[1]) return undefined;
  return { from: from[1]!, to: to[1]!, places: [from.index, to.index] };
}

interface FlightNumber {
  number: string;
  start: number;
}

const listLabelledFlightNumbers = (text: string): FlightNumber[] =>
  [...text.matchAll(FLIGHT_NUMBER_PATTERN)]
    .filter(({ index }) =>
      FLIGHT_NUMBER_LABEL_PATTERN.test(text.slice(Math.max(0, index - LABEL_RANGE), index)),
    )
    .map(({ 1: designator, 2: digits, index }) => ({ number: `${designator}${digits}`, start: index }));

/** The number that stands nearest to the route. A message about a strike also names the flight that doesn't leave. */
const findNearest = (numbers: readonly FlightNumber[], routeStart = 0): FlightNumber | undefined =>
  numbers.reduce<FlightNumber | undefined>(
    (best, one) =>
      best && Math.abs(best.start - routeStart) <= Math.abs(one.start - routeStart) ? best : one,
    undefined,
  );

function findFlightNumberNear(text: string, routeStart: number): string | undefined {
  for (const { 1: designator, 2: digits, index } of text.matchAll(FLIGHT_NUMBER_PATTERN)) {
    if (Math.abs(index - routeStart) < ROUTE_RANGE) return `${designator}${digits}`;
  }
  return undefined;
}

/** Whether people only talk about a route. A ticket has few words there, or says which time is the departure. */
function isTalk(behindRoute: string, moments: readonly ReadMoment[]): boolean {
  const [words = ''] = WORDS_BEFORE_TIME.exec(behindRoute) ?? [];
  if ((words.match(/(?<!\p{L})\p{Ll}{3,}/gu) ?? []).length <= MAX_WORDS_BEFORE_TIME) return false;
  return !moments.some(({ kind, role }) => kind === 'time' && role === 'leaves');
}

/** Whether the text is about a rental car. Such a message may name the flight with which the driver arrives. */
const isAboutCar = (text: string, route?: RouteMatch): boolean => {
  const [from] = route?.places ?? [text.length];
  return CAR_WORDS.isIn(foldCase(text.slice(route ? Math.max(0, from - CAR_RANGE) : 0, from)));
};

const isTown = (name: string): boolean =>
  name.split(/\s+/).every((word) => /^\p{Lu}/u.test(word) || PARTICLE.test(word)) &&
  !TOWNLESS_WORDS.isIn(foldCase(name));

/**
 * The two towns of a route in the subject. Phrases that only look like a route, such as "Your flight to Porto", give
 * none.
 */
function findTowns(subject: string): string[] {
  const lastPart = subject.slice(Math.max(subject.lastIndexOf(':'), subject.lastIndexOf('|')) + 1);
  const towns =
    CITY_PAIR_PATTERN.exec(lastPart)
      ?.slice(1)
      .map((town) => town.trim()) ?? [];
  return towns.every(isTown) ? towns : [];
}

/** The days and times around `place`. Their positions count from the start of `body`. */
function readMomentsAbout(body: string, place: number): ReadMoment[] {
  const from = body.lastIndexOf('\n', Math.max(0, place - MOMENTS_BEFORE)) + 1;
  return readMoments(body.slice(from, place + MOMENTS_BEHIND), FLIGHT_MOMENTS).map((moment) => ({
    ...moment,
    start: moment.start + from,
    end: moment.end + from,
  }));
}

/**
 * Finds a flight that is described in plain words. It takes at least two signs, such as a route and a flight number,
 * because newsletters mention flights too.
 */
export function detectFlightFromText({ subject = '', text, date }: MessageText): FlightCard | undefined {
  const written = text.slice(0, MAX_TEXT_LENGTH);
  const message = `${subject}\n${written}`;
  if (!FLIGHT_KEYWORDS.isIn(foldCase(message))) return undefined;

  const body = withoutFormerParts(withoutMailHeaders(written));
  const labelledNumbers = listLabelledFlightNumbers(body);
  // The list lacks some small airports. If the message names a flight number, any code counts as an airport.
  const isPlace = labelledNumbers.length > 0 ? () => true : isAirport;
  const reservationNumber = findBookingReference(message);
  const isBooked = labelledNumbers.length > 0 || reservationNumber !== undefined;
  const listed = findRoute(body, isPlace) ? undefined : findListedRoute(body);
  const isTicket = listed && (isBooked || findFlightNumberNear(body, listed.places[0]));
  const routeInBody = findRoute(body, isPlace) ?? (isTicket ? listed : undefined);
  const route = routeInBody ?? findRoute(subject, isPlace);
  /** Where the route starts. A route found only in the subject counts as the start of the text. */
  const routeStart = routeInBody?.places[0] ?? (route && 0);
  const labelled = findNearest(labelledNumbers, routeStart);
  const flightNumber =
    labelled?.number ?? (routeStart === undefined ? undefined : findFlightNumberNear(body, routeStart));
  if (!route && !flightNumber) return undefined;

  if (isAboutCar(body, routeInBody)) return undefined;

  const start = routeStart ?? labelled?.start ?? 0;
  const moments = readMomentsAbout(body, start);
  const times = findFlightMoments({ body, moments, start, airports: routeInBody?.places }, date);
  const hasTime = times.departureTime ?? times.arrivalTime;
  const evidence = [route, flightNumber, reservationNumber, hasTime].filter(Boolean);
  if (evidence.length < 2) return undefined;
  const behindRoute = (routeInBody ? body : subject).slice(route?.places[0]);
  if (!isBooked && (isOffer(message) || PRICED_ROUTE_PATTERN.test(behindRoute))) return undefined;
  if (!isBooked && !flightNumber && (asksBack(body) || isTalk(behindRoute, moments))) return undefined;

  const [fromCity, toCity] = findTowns(subject);
  return {
    kind: 'flight',
    airline: AIRLINE_PATTERN.exec(written)?.[0].trim(),
    flightNumber,
    from: route?.from,
    to: route?.to,
    fromCity,
    toCity,
    ...times,
    reservationNumber,
  };
}
