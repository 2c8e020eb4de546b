import { parseLooseDate } from '../trips/tripDates';
import type { FlightCard } from '../types';
import { foldCase } from '../wordSearch';
import { isAirport } from './airports';
import { findBookingReference, findDate } from './tripText';
import { EXCLUDED_CODES, FLIGHT_KEYWORDS } from './tripWords';
import type { MessageText } from './types';

const MAX_TEXT_LENGTH = 6000;
/** So far in front of a flight's number its label can begin. */
const LABEL_RANGE = 25;
/** A number without a label is the flight's when it stands so near to the route. */
const ROUTE_RANGE = 160;
/** The date may stand so far in front of the route. */
const DATE_RANGE = 200;

const AIRPORT = '(?<![A-Za-z])([A-Z]{3})(?![A-Za-z])';
const ROUTE_PATTERN = new RegExp(
  String.raw`${AIRPORT}\s*(?:→|->|–|—|-|>|to|до|nach|à|a|para|naar|na)\s*${AIRPORT}`,
  'g',
);
/** Days and months, of which some are airports too. */
const CALENDAR_CODE = /^(?:MON|TUE|WED|THU|FRI|SAT|SUN|JAN|FEB|MAR|APR|MAY|JUN|JUL|AUG|SEP|OCT|NOV|DEC)$/;
const CURRENCY = String.raw`(?:[$€£¥₽₴₺]|(?:usd|eur|gbp|chf|zł|руб|грн)(?!\p{L}))`;
/** "from $99": what a journey could cost is no journey. */
const FARE_PATTERN = new RegExp(
  String.raw`(?<!\p{L})(?:from|ab|dès|partir de|desde|da|partire da|vanaf|od|от|від)\s(?:(?:just|only|nur|solo)\s)?(?:${CURRENCY}\s?\d|\d[\d.,\s]{0,9}\s?${CURRENCY})`,
  'iu',
);
/** "JFK - LAX $99" */
const PRICED_ROUTE_PATTERN = new RegExp(
  String.raw`^.{7,24}?(?:${CURRENCY}\s?\d|\d[\d.,\s]{0,9}\s?${CURRENCY})`,
  'iu',
);
const PARENTHESISED_CODE_PATTERN = /\(([A-Z]{3})\)/g;
const FLIGHT_NUMBER_PATTERN = /(?<![A-Za-z\d])([A-Z][A-Z\d]|\d[A-Z])\s?(\d{1,4})(?![A-Za-z\d])/g;
const FLIGHT_NUMBER_LABEL_PATTERN =
  /(?:flight|flug|vol|vuelo|voo|volo|vlucht|uçuş|рейс|航班|便名|フライト|항공편)(?:\s*(?:no\.?|number|nr\.?|номер|#))?\s*(?:[#:№：]\s*)?$/iu;
const CITY = String.raw`\p{Lu}[\p{L} '.]{1,28}`;
const CITY_PAIR_PATTERN = new RegExp(String.raw`^\s*(${CITY}?)\s+(?:-|–|—|→|>|to)\s+(${CITY})\s*$`, 'u');
/** "10:45 Amsterdam" is no time in the morning. */
const TIME_PATTERN = /(?<![\d:])(?:2[0-3]|[01]?\d):[0-5]\d(?:\s?[ap]\.?m(?!\p{L})\.?)?(?![\d:])/giu;
const DURATION_PATTERN =
  /(\d{1,2})\s?(?:hours?|hrs?|h|час\p{L}*|ч|std\.?|год\.?)\s?(\d{1,2})\s?(?:minutes?|mins?|m|мин\p{L}*|хв\p{L}*)(?!\p{L})/iu;
const AIRLINE_PATTERN =
  /(?<!\p{L})(?:(?:\p{Lu}[\p{Ll}&.-]+ ){1,2}(?:Airways|Airlines|Air Lines|Airline|Aviation)|Aeroflot|S7 Airlines|Ryanair|easyJet|Wizz Air|AirAsia|Emirates|Lufthansa|Etihad|Pegasus|Air Astana|Utair|Аэрофлот|Победа|Уральские авиалинии|Ural Airlines|Azur Air|Red Wings)(?!\p{L})/u;

interface RouteMatch {
  from: string;
  to: string;
  index: number;
}

/** `isPlace` tells which codes are airports. */
function findRoute(text: string, isPlace: (code: string) => boolean): RouteMatch | undefined {
  for (const { 1: from = '', 2: to = '', index } of text.matchAll(ROUTE_PATTERN)) {
    if (EXCLUDED_CODES.has(from) || EXCLUDED_CODES.has(to)) break;
    if (CALENDAR_CODE.test(from) && CALENDAR_CODE.test(to)) continue;
    if (isPlace(from) && isPlace(to)) return { from, to, index };
  }
  let first: RegExpExecArray | undefined;
  for (const match of text.matchAll(PARENTHESISED_CODE_PATTERN)) {
    const code = match[1]!;
    if (EXCLUDED_CODES.has(code) || !isPlace(code) || code === first?.[1]) continue;
    if (first) return { from: first[1]!, to: code, index: first.index };
    first = match;
  }
  return undefined;
}

function findLabelledFlightNumber(text: string): string | undefined {
  for (const { 1: designator, 2: digits, index } of text.matchAll(FLIGHT_NUMBER_PATTERN)) {
    if (FLIGHT_NUMBER_LABEL_PATTERN.test(text.slice(Math.max(0, index - LABEL_RANGE), index)))
      return `${designator}${digits}`;
  }
  return undefined;
}

function findFlightNumberNear(text: string, routeStart: number): string | undefined {
  for (const { 1: designator, 2: digits, index } of text.matchAll(FLIGHT_NUMBER_PATTERN)) {
    if (Math.abs(index - routeStart) < ROUTE_RANGE) return `${designator}${digits}`;
  }
  return undefined;
}

const isOffer = (message: string, route: string): boolean =>
  FARE_PATTERN.test(message) || PRICED_ROUTE_PATTERN.test(route);

/**
 * The first date about the route. Some bookings name there the day on which they were made, so one that had come when the
 * letter was written gives way to a later one.
 */
function findFlightDate(
  text: string,
  routeStart: number,
  writtenOn: MessageText['date'],
): string | undefined {
  const start = Math.max(0, routeStart - DATE_RANGE);
  const first = findDate(text.slice(start))?.value;
  const writtenAt = new Date(writtenOn ?? '').getTime();
  if (Number.isNaN(writtenAt)) return first;
  let nearby = text.slice(start, routeStart + ROUTE_RANGE);
  for (let date = findDate(nearby); date; date = findDate(nearby)) {
    if ((parseLooseDate(date.value, writtenAt) ?? 0) > writtenAt) return date.value;
    nearby = nearby.slice(date.index + date.value.length);
  }
  return first;
}

/** A flight in plain words. One sign of it alone proves nothing: newsletters speak of flights too. */
export function detectFlightFromText({ subject = '', text, date }: MessageText): FlightCard | undefined {
  const body = text.slice(0, MAX_TEXT_LENGTH);
  const message = `${subject}\n${body}`;
  if (!FLIGHT_KEYWORDS.find(foldCase(message))) return undefined;

  const labelledNumber = findLabelledFlightNumber(body);
  // Some small airports are in no list; beside the number of a flight any code is one.
  const isPlace = labelledNumber ? () => true : isAirport;
  const routeInBody = findRoute(body, isPlace);
  const route = routeInBody ?? findRoute(subject, isPlace);
  /** The subject stands in front of the text. */
  const routeStart = routeInBody?.index ?? (route && 0);
  const flightNumber =
    labelledNumber ?? (routeStart === undefined ? undefined : findFlightNumberNear(body, routeStart));
  if (!route && !flightNumber) return undefined;

  const reservationNumber = findBookingReference(message);
  const times = body.slice(routeStart).match(TIME_PATTERN) ?? [];
  const evidence = [route, flightNumber, reservationNumber, times[0]].filter(Boolean);
  if (evidence.length < 2) return undefined;
  const isBooked = reservationNumber || labelledNumber;
  if (!isBooked && isOffer(message, (routeInBody ? body : subject).slice(route?.index))) return undefined;

  const [, hours, minutes] = DURATION_PATTERN.exec(body) ?? [];
  const lastPart = subject.slice(Math.max(subject.lastIndexOf(':'), subject.lastIndexOf('|')) + 1);
  const [, fromCity, toCity] = CITY_PAIR_PATTERN.exec(lastPart) ?? [];
  return {
    kind: 'flight',
    airline: AIRLINE_PATTERN.exec(body)?.[0].trim(),
    flightNumber,
    from: route?.from,
    to: route?.to,
    fromCity: fromCity?.trim(),
    toCity: toCity?.trim(),
    departureTime: times[0],
    arrivalTime: times[1],
    durationMinutes: hours ? Number(hours) * 60 + Number(minutes) : undefined,
    dateText: findFlightDate(body, routeStart ?? 0, date),
    reservationNumber,
  };
}
