import { foldCase } from '../wordSearch';
import { BOOKING_REFERENCE_LABELS, OFFER_WORDS } from './tripWords';

/** What the detectors of flights and stays share. */

const CURRENCY = String.raw`(?:[$€£¥₽₴₺₹₩₫]|(?:usd|eur|gbp|chf|kr|nok|sek|dkk|zł|pln|tl|rp|idr|vnd|руб|грн|元|円|원)(?!\p{L}))`;
export const PRICE = String.raw`(?:${CURRENCY}\s?\d|\d[\d.,\s]{0,9}\s?${CURRENCY})`;
/** A price as advertisements write it: "from $99". */
const FROM_PRICE = new RegExp(
  String.raw`(?<!\p{L})(?:from|ab|dès|partir de|desde|da|partire da|vanaf|od|от|від)\s(?:(?:just|only|nur|solo)\s)?${PRICE}`,
  'iu',
);

/** Whether the text advertises journeys instead of confirming one. */
export const isOffer = (text: string): boolean =>
  FROM_PRICE.test(text) || OFFER_WORDS.find(foldCase(text)) !== null;

const LABELLED_REFERENCE = /\s*(?:[:：#№]\s*)?(?:is\s+)?([a-z\d]{5,10})(?![\p{L}\p{N}])/iuy;

/**
 * Finds the reference of a booking, which is always in capitals. If another word follows a label, the label is a
 * heading, and the search goes on: "Booking confirmation", and below it "Booking reference: X7K2QP".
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
