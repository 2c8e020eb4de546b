import { readStayDays } from '../trips/tripDates';
import type { StayCard } from '../types';
import { foldCase, type Vocabulary } from '../wordSearch';
import { findBookingReference, findDate, isOffer } from './tripText';
import {
  CHECKIN_LABELS,
  CHECKOUT_LABELS,
  GUESTS,
  HOTEL_NAME_LABELS,
  NIGHTS,
  STAY_KEYWORDS,
} from './tripWords';
import type { MessageText } from './types';

const MAX_TEXT_LENGTH = 6000;
/** A date has to begin so near to its label, and is read this far. */
const DATE_START_RANGE = 20;
const DATE_RANGE = 60;

const LABEL_TAIL = /\s*(?:(?:date|дата)\s*)?[:：]?/iuy;
const NAME_AFTER_LABEL = /\s*[:：]\s*([^\n]{2,60})/uy;
const SUBJECT_STAY_PATTERN =
  /(?:booking|reservation|stay) at ([^\n!,.]{2,50})|в (?:отеле|гостинице) ([^\n!,.]{2,50})/iu;
/** "Hotel Astoria is confirmed", "Hotel Astoria begins tomorrow" */
const BOOKING_STATUS_TAIL_PATTERN =
  /\s(?:(?:is|has been|was|begins|starts|confirmed|(?:from|for|on) \d+)(?![\p{L}\d])|подтвержден)[\s\S]*$/iu;

interface DateMatch {
  value: string;
  index: number;
}

/** The date right behind the first label that has one. */
function findLabelledDate(body: string, folded: string, labels: Vocabulary): DateMatch | undefined {
  let label = labels.find(folded);
  while (label) {
    LABEL_TAIL.lastIndex = label.end;
    LABEL_TAIL.exec(body);
    const start = LABEL_TAIL.lastIndex;
    const date = findDate(body.slice(start, start + DATE_RANGE));
    if (date && date.index < DATE_START_RANGE) return { ...date, index: start + date.index };
    label = labels.find(folded, start);
  }
  return undefined;
}

function findDays(body: string, folded: string): { checkin: string; checkout: string } | undefined {
  const arrival = findLabelledDate(body, folded, CHECKIN_LABELS);
  const departure = arrival && findLabelledDate(body, folded, CHECKOUT_LABELS);
  if (!departure) return undefined;
  if (departure.index !== arrival.index) return { checkin: arrival.value, checkout: departure.value };
  // In a table the labels stand side by side, and the dates below them.
  const end = arrival.index + arrival.value.length;
  const next = findDate(body.slice(end, end + DATE_RANGE));
  return next && { checkin: arrival.value, checkout: next.value };
}

/** Who leaves before a night has passed is on a journey: "Departure 12 March 07:20, arrival 12 March 10:05". */
function hasNight(checkin: string, checkout: string): boolean {
  const { arrival, departure } = readStayDays(checkin, checkout);
  return arrival === undefined || departure === undefined || departure > arrival;
}

/** "Hotel:", "Your hotel:", but no "message from the property:" */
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
  return (name ?? russianName)?.replace(BOOKING_STATUS_TAIL_PATTERN, '').trim() || undefined;
}

/** "2 nights"; a number on the line above is the year of a date, or belongs to another word. */
function findCount(folded: string, words: Vocabulary): number | undefined {
  for (const { 0: match, 1: digits, index } of folded.matchAll(/(?<!\d)(\d{1,2})[^\S\n]?(?!\d)/g)) {
    if (words.matchAt(folded, index + match.length)) return Number(digits);
  }
  return undefined;
}

/** A stay in plain words, which always names both of its days. */
export function detectStayFromText({ subject = '', text }: MessageText): StayCard | undefined {
  const body = text.slice(0, MAX_TEXT_LENGTH);
  const message = `${subject}\n${body}`;
  if (!STAY_KEYWORDS.find(foldCase(message))) return undefined;

  const folded = foldCase(body);
  const days = findDays(body, folded);
  if (!days || !hasNight(days.checkin, days.checkout)) return undefined;
  const reservationNumber = findBookingReference(message);
  if (!reservationNumber && isOffer(message)) return undefined;
  return {
    kind: 'stay',
    name: findName(subject, body, folded),
    ...days,
    nights: findCount(folded, NIGHTS),
    guests: findCount(folded, GUESTS),
    reservationNumber,
  };
}
