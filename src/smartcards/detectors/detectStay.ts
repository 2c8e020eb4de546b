import type { StayCard } from '../types';
import { foldCase, type Vocabulary } from '../wordSearch';
import { findBookingReference, findDate } from './tripText';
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
/** "Hotel Astoria is confirmed" */
const BOOKING_STATUS_TAIL_PATTERN = /\s(?:(?:is|has been|was)(?!\p{L})|подтвержден)[\s\S]*$/iu;

/** The date right behind the first label that has one. */
function findLabelledDate(body: string, folded: string, labels: Vocabulary): string | undefined {
  let label = labels.find(folded);
  while (label) {
    LABEL_TAIL.lastIndex = label.end;
    LABEL_TAIL.exec(body);
    const start = LABEL_TAIL.lastIndex;
    const date = findDate(body.slice(start, start + DATE_RANGE));
    if (date && date.index < DATE_START_RANGE) return date.value;
    label = labels.find(folded, start);
  }
  return undefined;
}

function findName(subject: string, body: string, folded: string): string | undefined {
  let label = HOTEL_NAME_LABELS.find(folded);
  while (label) {
    NAME_AFTER_LABEL.lastIndex = label.end;
    const name = NAME_AFTER_LABEL.exec(body)?.[1];
    if (name) return name.trim() || undefined;
    label = HOTEL_NAME_LABELS.find(folded, label.start + 1);
  }
  const [, name, russianName] = SUBJECT_STAY_PATTERN.exec(subject) ?? [];
  return (name ?? russianName)?.replace(BOOKING_STATUS_TAIL_PATTERN, '').trim() || undefined;
}

/** "2 nights" */
function findCount(folded: string, words: Vocabulary): number | undefined {
  for (const { 0: match, 1: digits, index } of folded.matchAll(/(\d{1,2})\s?(?!\d)/g)) {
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
  const checkin = findLabelledDate(body, folded, CHECKIN_LABELS);
  const checkout = checkin && findLabelledDate(body, folded, CHECKOUT_LABELS);
  if (!checkout) return undefined;
  return {
    kind: 'stay',
    name: findName(subject, body, folded),
    checkin,
    checkout,
    nights: findCount(folded, NIGHTS),
    guests: findCount(folded, GUESTS),
    reservationNumber: findBookingReference(message),
  };
}
