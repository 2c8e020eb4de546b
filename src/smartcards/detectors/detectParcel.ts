import type { ParcelCard } from '../types';
import { foldCase } from '../wordSearch';
import { genericTrackingUrl, PARCEL_CARRIERS } from './parcelCarriers';
import { PARCEL_KEYWORDS, TRACKING_NUMBER_LABELS } from './parcelWords';
import type { MessageText } from './types';

const MAX_TEXT_LENGTH = 8000;

/** Up to two words may stand between the label and its number, as in "your tracking number is now …". */
const LABELLED_NUMBER =
  /\s*(?:[:：№#]\s*)?(?:\p{L}{1,50}\s+){0,2}?([A-Za-z\d][A-Za-z\d-]{6,28}[A-Za-z\d])(?![A-Za-z\d])/uy;

/** The parcel of which a message speaks, by its number, with the page that follows it. */
export function detectParcel({ subject = '', text }: MessageText): ParcelCard | undefined {
  const message = `${subject}\n${text.slice(0, MAX_TEXT_LENGTH)}`;
  const folded = foldCase(message);
  if (!PARCEL_KEYWORDS.find(folded)) return undefined;

  for (const { name, number, mentions, writeUrl } of PARCEL_CARRIERS) {
    const trackingNumber = number.exec(message)?.[0];
    if (!trackingNumber || (mentions && !mentions.find(folded))) continue;
    return { kind: 'parcel', trackingNumber, carrier: name, url: writeUrl(trackingNumber) };
  }

  const labelled = findLabelledNumber(message, folded)?.toUpperCase();
  if (!labelled || !/\d/.test(labelled)) return undefined;
  return { kind: 'parcel', trackingNumber: labelled, url: genericTrackingUrl(labelled) };
}

function findLabelledNumber(message: string, folded: string): string | undefined {
  let label = TRACKING_NUMBER_LABELS.find(folded);
  while (label) {
    LABELLED_NUMBER.lastIndex = label.end;
    const number = LABELLED_NUMBER.exec(message)?.[1];
    if (number) return number;
    label = TRACKING_NUMBER_LABELS.find(folded, label.start + 1);
  }
  return undefined;
}
