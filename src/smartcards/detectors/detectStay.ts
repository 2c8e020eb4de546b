import { withoutFormerParts } from '../roles/formerParts';
import { withoutMailHeaders } from '../roles/mailHeaders';
import { type MomentRole, type ReadMoment, readMoments } from '../roles/momentRoles';
import { STAY_MOMENTS } from '../roles/momentWords';
import { listDays } from '../roles/writtenMoments';
import { parseLooseDate, readStayDays } from '../trips/tripDates';
import type { StayCard } from '../types';
import { foldCase, type Vocabulary } from '../wordSearch';
import { asksBack, findBookingReference, isOffer } from './tripText';
import { GUESTS, HOTEL_NAME_LABELS, NIGHTS, STAY_KEYWORDS, STAY_OR_CHECKOUT_WORDS } from './tripWords';
import type { MessageText } from './types';

const MAX_TEXT_LENGTH = 6000;
/** A count of nights. It shows that a message is about a stay, even if no word such as "hotel" does. */
const NIGHTS_COUNT =
  /(?<!\d)\d{1,2} ?(?:nights?|nuit|nächt|noche|noite|notti|nacht|gece|noc|nätter|netter|nætter|yö|éjszaka|nopț|noapte|malam|đêm|ноч|晚|泊|박|ليال|לילות)/u;
const NAME_AFTER_LABEL = /\s*[:：]\s*([^\n]{2,60})/uy;
const SUBJECT_STAY_PATTERN =
  /(?:booking|reservation|stay) at ([^\n!,.]{2,50})|в (?:отеле|гостинице) ([^\n!,.]{2,50})/iu;
/** What a subject says behind the name of the house: "Hotel Astoria is confirmed", "Hotel Astoria begins tomorrow". */
const BOOKING_STATUS_TAIL_PATTERN =
  /\s(?:(?:is|has been|was|begins|starts|confirmed|(?:from|for|on) \d+)(?![\p{L}\d])|подтвержден)[\s\S]*$/iu;

/** A name ends in front of the first small word that isn't usual in names: "Larch Lodge has changed". */
const OTHER_WORDS_PATTERN =
  /\s(?!(?:am|and|at|by|da|de|del|der|des|di|do|du|en|im|in|la|le|of|on|the|van|und|upon|zum|zur)\s|\p{Ll}+['’]\p{Lu})\p{Ll}[\s\S]*$/u;

/** In a form, few words stand in front of a day. */
const MAX_WORDS_IN_FRONT = 2;
const RANGE_IN_FRONT = 100;

/** Whether a day stands in a form, and not in the middle of a sentence or in brackets. */
function isInForm(text: string, { start }: ReadMoment): boolean {
  const [line = ''] = /[^\n.!?]*$/.exec(text.slice(Math.max(0, start - RANGE_IN_FRONT), start)) ?? [];
  return !/\([^)]*$/.test(line) && (line.match(/(?<!\p{L})\p{Ll}{3,}/gu) ?? []).length <= MAX_WORDS_IN_FRONT;
}

/** Month and day, because a text names the year only once: "14 March 2027", and later "14 March". */
const readMonthAndDay = ({ text }: ReadMoment): string => {
  const day = parseLooseDate(text);
  return day === undefined ? text : new Date(day).toISOString().slice(5, 10);
};

/** The day that has the role. If there are several, the text offers a choice, and none counts. */
function findDay(moments: readonly ReadMoment[], wanted: MomentRole): ReadMoment | undefined {
  const days = moments.filter(({ kind, role }) => kind === 'day' && role === wanted);
  return new Set(days.map(readMonthAndDay)).size === 1 ? days[0] : undefined;
}

const DAY_MS = 86_400_000;

/**
 * Whether as many nights lie between both days as the text says, or at least one. Without a night it is a journey:
 * "Departure 12 March 07:20, arrival 12 March 10:05". With others it is an offer: "3 nights between 5 and 30 September".
 */
function hasNights(checkin: string, checkout: string, nights?: number): boolean {
  const { arrival, departure } = readStayDays(checkin, checkout);
  if (arrival === undefined || departure === undefined) return true;
  return nights ? departure - arrival === nights * DAY_MS : departure > arrival;
}

/** Whether the label stands alone: "Hotel:", "Your hotel:", but not "message from the property:". */
const isHeading = (body: string, start: number): boolean =>
  /(?:^|\n|[.!?] )(?:\p{L}+ )?$/u.test(body.slice(Math.max(0, start - 30), start));

function findName(subject: string, body: string, folded: string): string | undefined {
  let label = HOTEL_NAME_LABELS.find(folded);
  while (label) {
    NAME_AFTER_LABEL.lastIndex = label.end;
    const name = NAME_AFTER_LABEL.exec(body)?.[1];
    if (name && isHeading(body, label.start)) return name.trim() || undefined;
    label = HOTEL_NAME_LABELS.find(folded, label.start + 1);
  }
  const [, name, russianName] = SUBJECT_STAY_PATTERN.exec(subject) ?? [];
  const ownName = (name ?? russianName)
    ?.replace(BOOKING_STATUS_TAIL_PATTERN, '')
    .replace(OTHER_WORDS_PATTERN, '')
    .trim();
  return ownName && /[^\p{Ll}\s]/u.test(ownName) ? ownName : undefined;
}

/**
 * The number right in front of one of the words: "2 nights". It has to stand on the same line: a number on the line
 * above may be the year of a date.
 */
function findCount(folded: string, words: Vocabulary): number | undefined {
  for (const { 0: match, 1: digits, index } of folded.matchAll(/(?<!\d)(\d{1,2})[^\S\n]?(?!\d)/g)) {
    if (words.matchAt(folded, index + match.length)) return Number(digits);
  }
  return undefined;
}

/** Finds a stay that is described in plain words. The text has to name the days of arrival and departure. */
export function detectStayFromText({ subject = '', text }: MessageText): StayCard | undefined {
  const written = text.slice(0, MAX_TEXT_LENGTH);
  const message = `${subject}\n${written}`;
  const folded = foldCase(written);
  const countsNights = NIGHTS_COUNT.test(folded);
  if (!countsNights && !STAY_OR_CHECKOUT_WORDS.isIn(foldCase(message))) return undefined;

  if (listDays(written).length < 2) return undefined;
  const valid = withoutFormerParts(withoutMailHeaders(written));
  const moments = readMoments(valid, STAY_MOMENTS);
  const [arrival, departure] = [findDay(moments, 'arrives'), findDay(moments, 'leaves')];
  const nights = findCount(folded, NIGHTS);
  if (!arrival || !departure || !hasNights(arrival.text, departure.text, nights)) return undefined;
  const reservationNumber = findBookingReference(message);
  const guests = findCount(folded, GUESTS);
  if (!reservationNumber && (!isInForm(valid, arrival) || isOffer(message) || asksBack(written)))
    return undefined;
  const name = findName(subject, written, folded);
  const isBooking =
    countsNights || reservationNumber || guests || name || moments.some(({ kind }) => kind === 'time');
  if (!isBooking && !STAY_KEYWORDS.isIn(foldCase(message))) return undefined;
  return {
    kind: 'stay',
    name,
    checkin: arrival.text,
    checkout: departure.text,
    nights,
    guests,
    reservationNumber,
  };
}
