import { foldCase, type Vocabulary } from '../wordSearch';
import { BOOKING_NOUNS, BOOKING_REFERENCE_LABELS, OFFER_WORDS } from './tripWords';

/** What the detectors of flights and stays share. */

const CURRENCY = String.raw`(?:[$€£¥₽₴₺₹₩₫]|(?:usd|eur|euros?|gbp|pounds?|quid|dollars?|bucks|chf|kr|nok|sek|dkk|zł|pln|tl|rp|idr|vnd|руб|грн|元|円|원)(?!\p{L}))`;
export const PRICE = String.raw`(?:${CURRENCY}\s?\d|\d[\d.,\s]{0,9}\s?${CURRENCY})`;
/** A price as advertisements write it: "from $99". */
const FROM_PRICE = new RegExp(
  String.raw`(?<!\p{L})(?:from|ab|dès|partir de|desde|da|partire da|vanaf|od|от|від)\s(?:(?:just|only|nur|solo)\s)?${PRICE}`,
  'iu',
);

/** A discount: "20 % off", "%20 indirim". */
const PERCENTAGE = /\d ?%|% ?\d/;

/** Whether the text advertises journeys instead of confirming one. */
export const isOffer = (text: string): boolean =>
  FROM_PRICE.test(text) || PERCENTAGE.test(text) || OFFER_WORDS.isIn(foldCase(text));

/** Whether people ask something, as they do while they still plan: "Shall I book?", but not "Questions?". */
export const asksBack = (text: string): boolean =>
  /[\p{L}\d]\s+\S*[\p{L}\d][ \u00a0]?[?？؟](?=\s|$)/u.test(text);

/** The reference behind its label, with all of its parts: "48213-077". */
const LABELLED_REFERENCE =
  /\s*(?:[:：#№]\s*)?(?:is\s+)?([a-z\d]{5,10}(?:-[a-z\d]+)*)(?![\p{L}\p{N}]|[-./]\p{N})/iuy;
/** Behind a word such as "booking" alone, only letters mixed with digits are a reference: "your booking X7K2QP". */
const MIXED_REFERENCE = /\s+[#№]?(?=[A-Z]*\d)(?=\d*[A-Z])([A-Z\d]{5,8})(?![\p{L}\p{N}])/uy;

/** The first reference in capitals that stands behind one of the words. */
function findReferenceBehind(words: Vocabulary, pattern: RegExp, text: string): string | undefined {
  const folded = foldCase(text);
  for (let word = words.find(folded); word; word = words.find(folded, word.end)) {
    pattern.lastIndex = word.end;
    const reference = pattern.exec(text)?.[1];
    if (reference && reference === reference.toUpperCase()) return reference;
  }
  return undefined;
}

/**
 * Finds the reference of a booking, which is always in capitals. If another word follows a label, the label is a
 * heading, and the search goes on: "Booking confirmation", and below it "Booking reference: X7K2QP".
 */
export const findBookingReference = (text: string): string | undefined =>
  findReferenceBehind(BOOKING_REFERENCE_LABELS, LABELLED_REFERENCE, text) ??
  findReferenceBehind(BOOKING_NOUNS, MIXED_REFERENCE, text);
