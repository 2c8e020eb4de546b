import type { ParcelCard } from '../types';
import { type FoundWord, findLastEnd, foldCase, type Vocabulary } from '../wordSearch';
import { type Carrier, genericTrackingUrl, PARCEL_CARRIERS } from './parcelCarriers';
import {
  DELIVERY_WORDS,
  OTHER_NUMBERS,
  PARCEL_KEYWORDS,
  PARCEL_NOUNS,
  TRACKING_NUMBER_LABELS,
  WEB_TRACKING_WORDS,
} from './parcelWords';
import type { MessageText } from './types';

const MAX_TEXT_LENGTH = 8000;
/** Words about a parcel are searched this far in front of a number and behind it. */
const RANGE_BEFORE = 60;
const RANGE_AFTER = 25;
/**
 * The shapes that only tracking numbers have. Thirteen digits alone are the barcode of an article. Several capitals at
 * the start are a word that names another kind of number.
 */
const CERTAIN_NUMBER = /^(?:\d{14,}|(?![A-Z]{5})(?=.*[A-Z])(?:[A-Z]*\d){9}[A-Z\d]*)$/;
/** A text with more matching numbers than this is a list of other things. */
const MAX_NUMBERS = 100;

/**
 * A label, then its number. Up to two words may stand between them, as in "your tracking number is now …", and three in
 * front of a colon: "numéro de suivi de votre colis :".
 */
const LABELLED_NUMBER =
  /(?:(?:[^\S\n]+[\p{L}()]{1,30}){1,3}[^\S\n]*[:：]\s*|\s*(?:[:：№#]\s*)?(?:\p{L}{1,50}\s+){0,2}?)(\d{4}(?: \d{4}){2,5}|[A-Za-z\d][A-Za-z\d-]{6,28}[A-Za-z\d])(?![A-Za-z\d])/uy;
/**
 * A number right behind a word for a parcel: "Your parcel 3SDEVC123456789", "spedizione BRT numero 287000123456789".
 */
const NUMBER_OF_PARCEL =
  /((?: \p{Lu}[\p{L}&-]{1,14}(?= ))?) ?(?:n[°º]|nr\.?|no\.?|num(?:ber|mer|éro|ero|er)|número|номер|[#№])? ?([A-Z\d]{11,30})(?![A-Za-z\d])/uy;

/** Finds the tracking number of a parcel, and the web page that tracks it. */
export function detectParcel({ subject = '', text }: MessageText): ParcelCard | undefined {
  const message = `${subject}\n${text.slice(0, MAX_TEXT_LENGTH)}`;
  const folded = foldCase(message);
  if (!PARCEL_KEYWORDS.isIn(folded)) return undefined;

  for (const carrier of PARCEL_CARRIERS) {
    const trackingNumber = findNumber(message, folded, carrier);
    if (!trackingNumber || (carrier.mentions && !carrier.mentions.isIn(folded))) continue;
    return {
      kind: 'parcel',
      trackingNumber,
      carrier: carrier.name,
      url: carrier.writeUrl(trackingNumber),
    };
  }

  const trackingNumber = findLabelledNumber(message, folded) ?? findNumberOfParcel(message, folded);
  if (!trackingNumber || !/\d/.test(trackingNumber)) return undefined;
  return { kind: 'parcel', trackingNumber, url: genericTrackingUrl(trackingNumber) };
}

/**
 * Whether a number is the parcel's, judged by the words around it. Of the words in front, in the same sentence, the
 * last one decides: a parcel or another thing.
 */
function isParcelNumber(folded: string, start: number, end: number, mentions?: Vocabulary): boolean {
  const before = folded
    .slice(Math.max(0, start - RANGE_BEFORE), start)
    .replace(/^[\s\S]*(?:\p{L}{4}|\d)[.!?] /u, '');
  const parcel = Math.max(findLastEnd(before, PARCEL_KEYWORDS), findLastEnd(before, mentions));
  const other = findLastEnd(before, OTHER_NUMBERS);
  if (parcel || other) return parcel > other;
  if (before.trim() && !before.endsWith('\n')) return false;
  const after = folded.slice(end, end + RANGE_AFTER);
  return PARCEL_KEYWORDS.isIn(after) || mentions?.isIn(after) === true;
}

/** A round number counts things: "1800000000 parcels a year". */
const isRound = (number: string) => /0{6}$/.test(number);

function findNumber(message: string, folded: string, carrier: Carrier): string | undefined {
  let count = 0;
  for (const { 0: written, index } of message.matchAll(carrier.number)) {
    const number = written.replace(/ /g, '');
    if (carrier.isCertain?.(number)) return number;
    const end = index + written.length;
    if (!isRound(number) && isParcelNumber(folded, index, end, carrier.mentions)) return number;
    count += 1;
    if (count === MAX_NUMBERS) break;
  }
  return undefined;
}

/** A date behind the label says when the tracking number will come: "2027-03-14". */
const isDate = (text: string) => /^\d{4}-\d\d-\d\d$/.test(text);

function findLabelledNumber(message: string, folded: string): string | undefined {
  const isDelivered = DELIVERY_WORDS.isIn(folded);
  const isPlot = ({ start }: FoundWord) => !isDelivered && folded.startsWith('parcel', start);
  let label = TRACKING_NUMBER_LABELS.find(folded);
  while (label) {
    LABELLED_NUMBER.lastIndex = label.end;
    const number = LABELLED_NUMBER.exec(message)?.[1];
    const before = folded.slice(Math.max(0, label.start - RANGE_BEFORE), label.start);
    if (number && !isDate(number) && !WEB_TRACKING_WORDS.isIn(before) && !isPlot(label))
      return number.replace(/ /g, '').toUpperCase();
    label = TRACKING_NUMBER_LABELS.find(folded, label.start + 1);
  }
  return undefined;
}

function findNumberOfParcel(message: string, folded: string): string | undefined {
  for (let noun = PARCEL_NOUNS.find(folded); noun; noun = PARCEL_NOUNS.find(folded, noun.end)) {
    NUMBER_OF_PARCEL.lastIndex = noun.end;
    const [, name = '', number = ''] = NUMBER_OF_PARCEL.exec(message) ?? [];
    const isItsOwn = CERTAIN_NUMBER.test(number) && !isRound(number);
    if (isItsOwn && !OTHER_NUMBERS.isIn(foldCase(name))) return number;
  }
  return undefined;
}
