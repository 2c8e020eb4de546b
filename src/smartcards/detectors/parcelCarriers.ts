import { createVocabulary, noAsciiWord, type Vocabulary } from '../wordSearch';

interface Carrier {
  name?: string;
  /** As a word of its own. */
  number: RegExp;
  /** One of them has to be in the message; numbers of this shape are too common to tell by themselves. */
  mentions?: Vocabulary;
  writeUrl: (trackingNumber: string) => string;
}

/** A page that follows the parcels of many carriers. */
const TRACKING_SERVICE = 'https://t.17track.net';

export const genericTrackingUrl = (trackingNumber: string): string =>
  `${TRACKING_SERVICE}/en#nums=${encodeURIComponent(trackingNumber)}`;

const writeRussianPostUrl = (trackingNumber: string) =>
  `https://www.pochta.ru/tracking?barcode=${trackingNumber}`;

/** The first one that fits has the parcel. */
export const PARCEL_CARRIERS: readonly Carrier[] = [
  {
    name: 'UPS',
    number: /\b1Z[A-Z\d]{16}\b/,
    writeUrl: (trackingNumber) => `https://www.ups.com/track?tracknum=${trackingNumber}`,
  },
  {
    // The form that all postal services share.
    number: /\b[A-Z]{2}\d{9}[A-Z]{2}\b/,
    writeUrl: (trackingNumber) =>
      trackingNumber.endsWith('RU')
        ? writeRussianPostUrl(trackingNumber)
        : genericTrackingUrl(trackingNumber),
  },
  {
    name: 'USPS',
    number: /\b9[2-5]\d{20}(?:\d{4})?\b/,
    mentions: createVocabulary([{ words: 'usps' }]),
    writeUrl: (trackingNumber) => `https://tools.usps.com/go/TrackConfirmAction?tLabels=${trackingNumber}`,
  },
  {
    name: 'Nova Poshta',
    number: /\b(?:20|59)\d{12}\b/,
    mentions: createVocabulary([{ words: 'нова пошта, новой почт, nova poshta, novaposhta' }]),
    writeUrl: (trackingNumber) => `https://novaposhta.ua/tracking/?cargo_number=${trackingNumber}`,
  },
  {
    name: 'Russian Post',
    number: /\b\d{14}\b/,
    mentions: createVocabulary([{ words: 'почт, pochta' }]),
    writeUrl: writeRussianPostUrl,
  },
  {
    name: 'FedEx',
    number: /\b(?:\d{12}|\d{15})\b/,
    mentions: createVocabulary([{ words: 'fedex' }]),
    writeUrl: (trackingNumber) => `https://www.fedex.com/fedextrack/?trknbr=${trackingNumber}`,
  },
  {
    name: 'CDEK',
    number: /\b\d{10}\b/,
    mentions: createVocabulary([{ words: 'сдэк, cdek' }]),
    writeUrl: (trackingNumber) => `https://www.cdek.ru/ru/tracking?order_id=${trackingNumber}`,
  },
  {
    name: 'DHL',
    number: /\b\d{10}\b/,
    mentions: createVocabulary([{ words: 'dhl', mayFollow: noAsciiWord, mayPrecede: noAsciiWord }]),
    writeUrl: (trackingNumber) =>
      `https://www.dhl.com/global-en/home/tracking/tracking-express.html?submit=1&tracking-id=${trackingNumber}`,
  },
];
