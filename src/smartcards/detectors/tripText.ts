import { foldCase } from '../wordSearch';
import { BOOKING_REFERENCE_LABELS } from './tripWords';

/** What flights and stays have in common in plain words. All of it comes out as the message wrote it. */

const MONTH = String.raw`(?:Jan|Feb|Mar|Apr|May|Jun|Jul|Aug|Sept?|Oct|Nov|Dec)[a-z]*\.?`;
const WEEKDAY = String.raw`(?:Mon|Tue|Wed|Thu|Fri|Sat|Sun)[a-z]*\.?,?`;
const SLAVIC_MONTH = String.raw`(?:январ|феврал|март|апрел|мая|май|июн|июл|август|сентябр|октябр|ноябр|декабр|січ|лют|берез|квіт|трав|черв|лип|серп|верес|жовт|листопад|груд)\p{L}*`;

/** Of two that begin at the same place the earlier one counts. */
const DATE_PATTERNS = [
  new RegExp(String.raw`${WEEKDAY}\s+(?:\d{1,2}\s+${MONTH}|${MONTH}\s+\d{1,2})(?:,?\s+\d{4})?`),
  new RegExp(String.raw`\b\d{1,2}\s+${MONTH}(?:\s+\d{4})?`),
  new RegExp(String.raw`\b${MONTH}\s+\d{1,2}(?:,?\s+\d{4})?`),
  new RegExp(String.raw`(?<!\d)\d{1,2}\s+${SLAVIC_MONTH}(?:\s+\d{4})?`, 'iu'),
  /\b\d{4}-\d{2}-\d{2}\b/,
  /(?<![\d.])\d{1,2}[./]\d{1,2}[./]\d{2,4}(?![\d.])/,
  /(?:\d{4}年)?\d{1,2}月\d{1,2}日/,
];

/** The date that stands first in a text. */
export function findDate(text: string): { value: string; index: number } | undefined {
  let first: RegExpExecArray | undefined;
  for (const pattern of DATE_PATTERNS) {
    const match = pattern.exec(text);
    if (match && (!first || match.index < first.index)) first = match;
  }
  return first && { value: first[0].trim(), index: first.index };
}

const LABELLED_REFERENCE = /\s*(?:[:：#№]\s*)?(?:is\s+)?([a-z\d]{5,10})(?![\p{L}\p{N}])/iuy;

/**
 * The reference of a booking, which is written in capitals. Any other word behind a label is a heading, and the next label
 * may be a part of it: "Booking confirmation", and below it "Booking reference: X7K2QP".
 */
export function findBookingReference(text: string): string | undefined {
  const folded = foldCase(text);
  let label = BOOKING_REFERENCE_LABELS.find(folded);
  while (label) {
    LABELLED_REFERENCE.lastIndex = label.end;
    const reference = LABELLED_REFERENCE.exec(text)?.[1];
    if (reference && reference === reference.toUpperCase()) return reference;
    label = BOOKING_REFERENCE_LABELS.find(folded, label.end);
  }
  return undefined;
}
