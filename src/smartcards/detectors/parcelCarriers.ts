import { createVocabulary, noAsciiWord, type Vocabulary } from '../wordSearch';

export interface Carrier {
  name?: string;
  /** Matches the number as a whole word, also where the sender writes it in groups. */
  number: RegExp;
  /** The message has to contain one of these words, because other numbers have the same shape. */
  mentions?: Vocabulary;
  /** Whether the number alone proves that it is a tracking number. */
  isCertain?: (trackingNumber: string) => boolean;
  writeUrl: (trackingNumber: string) => string;
}

/** A web page that tracks the parcels of many carriers. */
const TRACKING_SERVICE = 'https://t.17track.net';

export const genericTrackingUrl = (trackingNumber: string): string =>
  `${TRACKING_SERVICE}/en#nums=${encodeURIComponent(trackingNumber)}`;

const writeRussianPostUrl = (trackingNumber: string) =>
  `https://www.pochta.ru/tracking?barcode=${trackingNumber}`;

const POSTAL_WEIGHTS = [8, 6, 4, 2, 3, 5, 9, 7];

/** Whether the last digit of a postal number fits: it is computed from the other digits. */
function hasPostalCheckDigit(trackingNumber: string): boolean {
  const sum = POSTAL_WEIGHTS.reduce(
    (total, weight, index) => total + weight * Number(trackingNumber[index + 2]),
    0,
  );
  const digit = 11 - (sum % 11);
  return Number(trackingNumber[10]) === (digit === 10 ? 0 : digit === 11 ? 5 : digit);
}

/** Ordered by certainty: the first carrier whose number is found gets the parcel. */
export const PARCEL_CARRIERS: readonly Carrier[] = [
  {
    name: 'UPS',
    number: /\b1Z(?:[A-Z\d]{16}| [A-Z\d]{3} [A-Z\d]{3} \d{2} \d{4} \d{4})\b/g,
    isCertain: () => true,
    writeUrl: (trackingNumber) => `https://www.ups.com/track?tracknum=${trackingNumber}`,
  },
  {
    // The form of number that all postal services share.
    number: /\b[A-Z]{2}(?: ?\d){9} ?[A-Z]{2}\b/g,
    isCertain: hasPostalCheckDigit,
    writeUrl: (trackingNumber) =>
      trackingNumber.endsWith('RU')
        ? writeRussianPostUrl(trackingNumber)
        : genericTrackingUrl(trackingNumber),
  },
  {
    // The Dutch post calls its numbers barcodes.
    number: /\b3S[A-Z]{4,6}\d{7,9}\b/g,
    isCertain: () => true,
    writeUrl: genericTrackingUrl,
  },
  {
    name: 'USPS',
    number: /\b9[2-5]\d{2}(?: ?\d{4}){4} ?\d{2}(?: ?\d{4})?\b/g,
    isCertain: () => true,
    mentions: createVocabulary([{ words: 'usps' }]),
    writeUrl: (trackingNumber) => `https://tools.usps.com/go/TrackConfirmAction?tLabels=${trackingNumber}`,
  },
  {
    name: 'Nova Poshta',
    number: /\b(?:20|59)\d{12}\b/g,
    mentions: createVocabulary([{ words: 'нова пошта, новой почт, nova poshta, novaposhta' }]),
    writeUrl: (trackingNumber) => `https://novaposhta.ua/tracking/?cargo_number=${trackingNumber}`,
  },
  {
    name: 'Russian Post',
    number: /\b\d{14}\b/g,
    mentions: createVocabulary([{ words: 'почт, pochta' }]),
    writeUrl: writeRussianPostUrl,
  },
  {
    name: 'FedEx',
    number: /\b(?:\d{12}|\d{15})\b/g,
    mentions: createVocabulary([{ words: 'fedex' }]),
    writeUrl: (trackingNumber) => `https://www.fedex.com/fedextrack/?trknbr=${trackingNumber}`,
  },
  {
    name: 'CDEK',
    number: /\b\d{10}\b/g,
    mentions: createVocabulary([{ words: 'сдэк, cdek' }]),
    writeUrl: (trackingNumber) => `https://www.cdek.ru/ru/tracking?order_id=${trackingNumber}`,
  },
  {
    name: 'DHL',
    number: /\b\d{10}\b/g,
    mentions: createVocabulary([{ words: 'dhl', mayFollow: noAsciiWord, mayPrecede: noAsciiWord }]),
    writeUrl: (trackingNumber) =>
      `https://www.dhl.com/global-en/home/tracking/tracking-express.html?submit=1&tracking-id=${trackingNumber}`,
  },
];
