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
/** So near to its number a parcel is spoken of. */
const RANGE_BEFORE = 60;
const RANGE_AFTER = 25;
/** Thirteen digits alone are those of goods, and a word in front of them names something else. */
const CERTAIN_NUMBER = /^(?:\d{14,}|(?![A-Z]{5})(?=.*[A-Z])(?:[A-Z]*\d){9}[A-Z\d]*)$/;
/** Letters with more numbers than these are lists of something else. */
const MAX_NUMBERS = 100;

/**
 * Up to two words may stand between the label and its number, as in "your tracking number is now …", and three in front of
 * a colon: "numéro de suivi de votre colis :".
 */
const LABELLED_NUMBER =
  /(?:(?:[^\S\n]+[\p{L}()]{1,30}){1,3}[^\S\n]*[:：]\s*|\s*(?:[:：№#]\s*)?(?:\p{L}{1,50}\s+){0,2}?)(\d{4}(?: \d{4}){2,5}|[A-Za-z\d][A-Za-z\d-]{6,28}[A-Za-z\d])(?![A-Za-z\d])/uy;
/** "Your parcel 3SDEVC123456789", "spedizione BRT numero 287000123456789" */
const NUMBER_OF_PARCEL =
  /((?: \p{Lu}[\p{L}&-]{1,14}(?= ))?) ?(?:n[°º]|nr\.?|no\.?|num(?:ber|mer|éro|ero|er)|número|номер|[#№])? ?([A-Z\d]{11,30})(?![A-Za-z\d])/uy;

/** The parcel of which a message speaks, by its number, with the page that follows it. */
export function detectParcel({ subject = '', text }: MessageText): ParcelCard | undefined {
  const message = `${subject}\n${text.slice(0, MAX_TEXT_LENGTH)}`;
  const folded = foldCase(message);
  if (!PARCEL_KEYWORDS.find(folded)) return undefined;

  for (const carrier of PARCEL_CARRIERS) {
    const trackingNumber = findNumber(message, folded, carrier);
    if (!trackingNumber || (carrier.mentions && !carrier.mentions.find(folded))) continue;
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

/** Ten digits may be anything. They are what the words in front of them name last, in the same sentence. */
function isParcelNumber(folded: string, start: number, end: number, mentions?: Vocabulary): boolean {
  const before = folded
    .slice(Math.max(0, start - RANGE_BEFORE), start)
    .replace(/^[\s\S]*(?:\p{L}{4}|\d)[.!?] /u, '');
  const parcel = Math.max(findLastEnd(before, PARCEL_KEYWORDS), findLastEnd(before, mentions));
  const other = findLastEnd(before, OTHER_NUMBERS);
  if (parcel || other) return parcel > other;
  if (before.trim() && !before.endsWith('\n')) return false;
  const after = folded.slice(end, end + RANGE_AFTER);
  return Boolean(PARCEL_KEYWORDS.find(after) ?? mentions?.find(after));
}

/** "1800000000 parcels a year" */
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

/** "2027-03-14" is when the number will come. */
const isDate = (text: string) => /^\d{4}-\d\d-\d\d$/.test(text);

function findLabelledNumber(message: string, folded: string): string | undefined {
  const isDelivered = DELIVERY_WORDS.find(folded) !== null;
  const isPlot = ({ start }: FoundWord) => !isDelivered && folded.startsWith('parcel', start);
  let label = TRACKING_NUMBER_LABELS.find(folded);
  while (label) {
    LABELLED_NUMBER.lastIndex = label.end;
    const number = LABELLED_NUMBER.exec(message)?.[1];
    const before = folded.slice(Math.max(0, label.start - RANGE_BEFORE), label.start);
    if (number && !isDate(number) && !WEB_TRACKING_WORDS.find(before) && !isPlot(label))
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
    if (isItsOwn && !OTHER_NUMBERS.find(foldCase(name))) return number;
  }
  return undefined;
}
