import { type AnchorLink, extractAnchors, htmlToPlainText } from '@/html/htmlText';
import { detectOtp } from './codes/detectOtp';
import { findValidTrip } from './detectors/cancelledTrip';
import { detectFlightFromText } from './detectors/detectFlight';
import { detectParcel } from './detectors/detectParcel';
import { detectStayFromText } from './detectors/detectStay';
import { detectActionLink, findTripLinks } from './detectors/messageLinks';
import { detectSchemaOrgCards } from './detectors/schemaOrg';
import type { ActionCard, SmartCard, TripCard } from './types';

export { findDeceptiveLink } from '@/mailSafety/links/deceptiveLink';
export { countTrackingPixels, stripTrackingPixels } from '@/mailSafety/trackers';
export { detectOtp } from './codes/detectOtp';
export { findUnsubscribeLink } from './detectors/unsubscribeLink';
export type * from './types';

export interface SmartCardInput {
  subject?: string;
  /** The whole message. */
  html?: string;
  /** The message without the text that it quotes. Without this, `html` is read. */
  bodyHtml?: string;
  /** The plain text, which is read if the HTML has none. */
  text?: string;
  date?: string | number;
}

const MAX_BODY_LENGTH = 150_000;
/** The detectors read at most this many characters. */
const MAX_TEXT_LENGTH = 8000;

/** The order in which a message shows its cards. */
const KIND_ORDER: readonly SmartCard['kind'][] = [
  'otp',
  'flight',
  'stay',
  'event',
  'parcel',
  'order',
  'action',
];

const isTrip = (card: SmartCard): card is TripCard =>
  card.kind === 'flight' || card.kind === 'stay' || card.kind === 'event';

/**
 * Finds the cards of a message, at most one of each kind. The structured data of the sender has priority over the text.
 */
export function detectSmartCards(input: SmartCardInput): SmartCard[] {
  const { subject, html = '', date } = input;
  const body = (input.bodyHtml ?? html).slice(0, MAX_BODY_LENGTH);
  const text = htmlToPlainText(body, MAX_TEXT_LENGTH) || (input.text ?? '').trim();
  const links = extractAnchors(body);

  const cards = new Map<SmartCard['kind'], SmartCard>();
  const add = (card: SmartCard | null | undefined) => {
    if (card && !cards.has(card.kind)) cards.set(card.kind, card);
  };
  for (const card of readSchemaOrgCards(html)) add(card);
  if (!cards.has('flight') && !cards.has('stay')) {
    add(detectFlightFromText({ subject, text, date }) ?? detectStayFromText({ subject, text }));
  }
  const trip = [...cards.values()].find(isTrip);
  // A booking has many numbers that look like codes, so none is searched there.
  if (!trip) add(detectOtp({ subject, text, date }));
  add(detectParcel({ subject, text }));
  const validTrip = trip && findValidTrip(trip, html, { subject, text, date });
  if (validTrip !== trip) {
    for (const { kind } of [...cards.values()].filter(isTrip)) cards.delete(kind);
    add(validTrip);
  }
  if (validTrip) addTripLinks(validTrip, links);
  const action = detectActionLink(links, { subject, text });
  if (action && !isSaidAlready(action, cards, trip)) add(action);
  return KIND_ORDER.flatMap((kind) => cards.get(kind) ?? []);
}

/** Reads the structured data of the sender. If that fails, the message keeps the cards that its text gives. */
function readSchemaOrgCards(html: string): SmartCard[] {
  try {
    return detectSchemaOrgCards(html);
  } catch (error) {
    console.error('[SmartCards] Could not read the description in a message:', error);
    return [];
  }
}

function addTripLinks(trip: TripCard, links: readonly AnchorLink[]): void {
  const { manage, checkin } = findTripLinks(links);
  if (manage && !trip.manageUrl) {
    trip.manageUrl = manage.url;
    trip.manageLabel = manage.label;
  }
  if (checkin && trip.kind === 'flight' && !trip.checkinUrl) {
    trip.checkinUrl = checkin.url;
    trip.checkinLabel = checkin.label;
  }
}

/** Whether another card already offers what the link does. */
function isSaidAlready(
  { intent }: ActionCard,
  cards: ReadonlyMap<SmartCard['kind'], SmartCard>,
  trip: TripCard | undefined,
): boolean {
  if (intent === 'manage-booking') return trip !== undefined;
  if (intent === 'sign-in' || intent === 'confirm') return cards.has('otp');
  return intent === 'track' && cards.has('parcel');
}
