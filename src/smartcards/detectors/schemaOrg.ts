/*
 * Collects the JSON-LD objects of a message and turns them into cards. `extractJsonLd` finds the
 * script blocks, parses them and flattens lists and graphs into one array. `toCards` then picks a
 * converter by the type of each object, and `toAction` looks for an action on the same object. The
 * converters read fields through small helpers such as `textOf` and `firstObject`, which give
 * undefined for a value of the wrong shape, so that `??` can move on to the next field.
 */
import { getAttribute } from '@/html/characterReferences';
import { decodeHtmlEntities } from '@/html/htmlText';
import { MarkupReader } from '@/html/markup';
import { getUrlHost } from '@/mailSafety/domains';
import { namesZone, readInstant, readIsoTime, toUtcDay } from '../isoTimes';
import type {
  ActionCard,
  ActionIntent,
  EventCard,
  FlightCard,
  OrderCard,
  ParcelCard,
  SmartCard,
  StayCard,
} from '../types';
import { isSecureLink } from './messageLinks';
import { genericTrackingUrl } from './parcelCarriers';

/**
 * Reads the structured data that senders put into a message for mail programs: schema.org objects as JSON-LD. Many
 * senders are careless: texts stand in place of numbers, and lists in place of single objects.
 */

type JsonObject = Readonly<Record<string, unknown>>;

/**
 * Counted in characters after trimming. A longer block is skipped whole, because a cut one would
 * no longer parse.
 */
const MAX_BLOCK_LENGTH = 200_000;
/** Deeper lists are ignored, so that a hostile message can't exhaust the stack. */
const MAX_DEPTH = 50;
/**
 * 48 hours, itself excluded. A longer span is taken as unknown rather than shown as a duration.
 */
const MAX_FLIGHT_MINUTES = 2880;
const MINUTE_MS = 60_000;
const DAY_MS = 86_400_000;

const isObject = (value: unknown): value is JsonObject =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** The objects in the order of the message. Members of a graph stand in front of the graph. */
export function extractJsonLd(html: string): JsonObject[] {
  const objects: JsonObject[] = [];
  const reader = new MarkupReader(html);
  // The `g` flag makes `exec` go on from `lastIndex`. Without it the loop would find the same
  // script again and again.
  const scripts = /<script\b/gi;
  for (let script = scripts.exec(html); script; script = scripts.exec(html)) {
    reader.skipTo(script.index);
    if (!reader.next()) break;
    const { end, rawTextEnd } = reader;
    // Jumping behind the content keeps a `<script` inside it from counting as a new element. A
    // script that is never closed has -1 as `rawTextEnd`, and then the search goes on behind its
    // opening tag.
    scripts.lastIndex = Math.max(end, rawTextEnd);
    // Only the beginning of the type is compared, so `application/ld+json;charset=utf-8` is
    // accepted too.
    if (rawTextEnd === -1 || !/^\s*application\/ld\+json/i.test(getAttribute(reader, 'type') ?? '')) continue;
    const block = html.slice(end, rawTextEnd).trim();
    if (block.length <= MAX_BLOCK_LENGTH) flatten(parseBlock(block), objects);
  }
  return objects;
}

/** Some senders escape the block like text of a page, so it is also tried unescaped. */
function parseBlock(block: string): unknown {
  // The raw block has to come first: decoding valid JSON such as `{"a":"&quot;"}` would put a bare
  // quote into the string and break it.
  for (const text of [block, decodeHtmlEntities(block)]) {
    try {
      return JSON.parse(text);
    } catch {
      // The loop tries the unescaped block next. If that fails too, the block is ignored.
    }
  }
  return undefined;
}

function flatten(value: unknown, objects: JsonObject[], depth = 0): void {
  if (depth > MAX_DEPTH) return;
  if (Array.isArray(value)) {
    for (const element of value) flatten(element, objects, depth + 1);
  } else if (isObject(value)) {
    if (Array.isArray(value['@graph'])) flatten(value['@graph'], objects, depth + 1);
    objects.push(value);
  }
}

/**
 * Numbers become text, so 123 gives "123". Blank text counts as missing, which lets callers fall
 * back with `??`.
 */
function textOf(value: unknown): string | undefined {
  if (typeof value === 'number') return String(value);
  return (typeof value === 'string' && value.trim()) || undefined;
}

const firstObject = (value: unknown): JsonObject | undefined =>
  Array.isArray(value) ? value.find(isObject) : isObject(value) ? value : undefined;

const typesOf = (object: JsonObject): string[] =>
  [object['@type']]
    .flat()
    .filter((type) => typeof type === 'string')
    .map((type) => type.replace(/^https?:\/\/schema\.org\//, ''));

const nameOf = (value: unknown) => textOf(value) ?? textOf(firstObject(value)?.name);

/**
 * The airport code goes before the name, so a flight shows `OSL` rather than the full name. A
 * place object without any usable field gives an empty string, not undefined, because `streetOf`
 * comes last.
 */
function placeOf(value: unknown): string | undefined {
  const place = firstObject(value);
  if (!place) return textOf(value);
  return textOf(place.iataCode) ?? textOf(place.name) ?? textOf(place.address) ?? streetOf(place.address);
}

/** Street and town of an address; empty if it has neither. */
function streetOf(value: unknown): string {
  const { streetAddress, addressLocality } = firstObject(value) ?? {};
  return [textOf(streetAddress), textOf(addressLocality)].filter(Boolean).join(', ');
}

function cityOf(value: unknown): string | undefined {
  const address = firstObject(value)?.address;
  return textOf(firstObject(address)?.addressLocality) ?? textOf(address);
}

const secured = (url: string | undefined) => (url && isSecureLink(url) ? url : undefined);

/**
 * `??` picks the link before `secured` checks it. An insecure `modifyReservationUrl` therefore
 * gives no link at all, even if `url` is secure.
 */
const manageUrlOf = ({ modifyReservationUrl, url }: JsonObject) =>
  secured(textOf(modifyReservationUrl) ?? textOf(url));

/** The minutes between two times; unknown unless both name their time zone. */
function minutesBetween(departure = '', arrival = ''): number | undefined {
  if (!namesZone(departure) || !namesZone(arrival)) return undefined;
  const minutes = (readInstant(arrival) - readInstant(departure)) / MINUTE_MS;
  // NaN fails both comparisons, so it ends as undefined as well.
  return minutes > 0 && minutes < MAX_FLIGHT_MINUTES ? Math.round(minutes) : undefined;
}

function nightsBetween(checkin?: string, checkout?: string): number | undefined {
  const [arrival, departure] = [readIsoTime(checkin), readIsoTime(checkout)];
  // Whole days are compared, not hours: from 27 February to 11:00 on 2 March 2025 is 3 nights.
  // Arrival and departure on one day give 0, which becomes undefined.
  const nights = arrival && departure && (toUtcDay(departure) - toUtcDay(arrival)) / DAY_MS;
  return nights && nights > 0 ? nights : undefined;
}

function toFlight(reservation: JsonObject): FlightCard {
  const flight = firstObject(reservation.reservationFor) ?? {};
  const airline = firstObject(flight.airline) ?? {};
  // With no code this is empty, and every text starts with the empty text, so the flight number
  // below stays as it is. With `XY`, 123 becomes `XY123`, and `XY123` isn't prefixed twice.
  const code = textOf(airline.iataCode) ?? '';
  const number = textOf(flight.flightNumber);
  const departureTime = textOf(flight.departureTime);
  const arrivalTime = textOf(flight.arrivalTime);
  return {
    kind: 'flight',
    airline: textOf(airline.name) ?? (code || undefined),
    flightNumber: number && (number.startsWith(code) ? number : code + number),
    from: placeOf(flight.departureAirport),
    to: placeOf(flight.arrivalAirport),
    fromCity: cityOf(flight.departureAirport),
    toCity: cityOf(flight.arrivalAirport),
    departureTime,
    arrivalTime,
    durationMinutes: minutesBetween(departureTime, arrivalTime),
    reservationNumber: textOf(reservation.reservationNumber),
    passenger: nameOf(reservation.underName),
    manageUrl: manageUrlOf(reservation),
    checkinUrl: secured(textOf(reservation.checkinUrl)),
  };
}

function toStay(reservation: JsonObject): StayCard {
  const lodging = firstObject(reservation.reservationFor) ?? {};
  const checkin = textOf(reservation.checkinDate) ?? textOf(reservation.checkinTime);
  const checkout = textOf(reservation.checkoutDate) ?? textOf(reservation.checkoutTime);
  return {
    kind: 'stay',
    name: textOf(lodging.name),
    address: textOf(lodging.address) ?? (streetOf(lodging.address) || undefined),
    checkin,
    checkout,
    nights: nightsBetween(checkin, checkout),
    guests: Number(textOf(reservation.numAdults)) || undefined,
    reservationNumber: textOf(reservation.reservationNumber),
    manageUrl: manageUrlOf(reservation),
  };
}

/** `object` is either an event or the reservation of one. */
function toEvent(object: JsonObject): EventCard {
  const isBare = typesOf(object).includes('Event');
  // A bare event holds its own fields, while a reservation keeps them in `reservationFor`. The
  // manage link is read from the outer object in both cases.
  const event = isBare ? object : (firstObject(object.reservationFor) ?? {});
  return {
    kind: 'event',
    name: textOf(event.name),
    startDate: textOf(event.startDate),
    endDate: textOf(event.endDate),
    location: placeOf(event.location),
    reservationNumber: isBare ? undefined : textOf(object.reservationNumber),
    manageUrl: manageUrlOf(object),
  };
}

function toParcel(delivery: JsonObject): ParcelCard | undefined {
  const trackingNumber = textOf(delivery.trackingNumber) ?? '';
  // Without a link from the sender, one is built from the number. If both are missing, this is an
  // empty string, and there is no card.
  const url = textOf(delivery.trackingUrl) ?? (trackingNumber && genericTrackingUrl(trackingNumber));
  if (!url) return undefined;
  return {
    kind: 'parcel',
    trackingNumber,
    carrier: nameOf(delivery.carrier) ?? nameOf(delivery.provider),
    url,
    expectedArrival: textOf(delivery.expectedArrivalUntil),
  };
}

function toOrder(order: JsonObject): OrderCard {
  const offer = firstObject(order.acceptedOffer) ?? {};
  // Price and currency fall back to the offer separately, so they may come from different places.
  // A price without a currency is shown alone.
  const price = textOf(order.price) ?? textOf(offer.price);
  const currency = textOf(order.priceCurrency) ?? textOf(offer.priceCurrency);
  return {
    kind: 'order',
    merchant: nameOf(order.merchant) ?? nameOf(order.seller),
    orderNumber: textOf(order.orderNumber),
    total: price && currency ? `${price} ${currency}` : price,
    url: textOf(order.url),
  };
}

const SCHEMA_ACTION_INTENTS = new Map<string, ActionIntent>([
  ['ConfirmAction', 'confirm'],
  ['RsvpAction', 'accept'],
  ['TrackAction', 'track'],
  ['ViewAction', 'other'],
  ['SaveAction', 'other'],
]);

function toAction(object: JsonObject): ActionCard | undefined {
  const action = firstObject(object.potentialAction) ?? firstObject(object.action);
  if (!action) return undefined;
  const target = action.target ?? action.handler;
  const url = secured(textOf(action.url) ?? textOf(target) ?? textOf(firstObject(target)?.url));
  const host = url && getUrlHost(url);
  if (!host) return undefined;
  // Only the first type counts, and an action without a type is treated as a `ViewAction`.
  const [type = 'ViewAction'] = typesOf(action);
  const intent = SCHEMA_ACTION_INTENTS.get(type) ?? 'other';
  return { kind: 'action', intent, label: textOf(action.name) ?? 'Open', url, host };
}

function toCards(object: JsonObject): (SmartCard | undefined)[] {
  // An object may have several types. The first check that fits decides, so the order of these
  // lines matters.
  const types = typesOf(object);
  if (types.includes('FlightReservation')) return [toFlight(object)];
  if (types.includes('LodgingReservation')) return [toStay(object)];
  if (types.includes('EventReservation') || types.includes('Event')) return [toEvent(object)];
  if (types.includes('ParcelDelivery')) return [toParcel(object)];
  if (!types.includes('Order')) return [];
  const delivery = firstObject(object.orderDelivery);
  return [toOrder(object), delivery && toParcel(delivery)];
}

/** The cards in the order of the objects. Several may be of one kind. */
export function detectSchemaOrgCards(html: string): SmartCard[] {
  // Most messages have no structured data. This check is much faster than reading the markup.
  if (!html.includes('ld+json')) return [];
  // An action is looked for on every object, even one whose type gives no card. Converters that
  // found too little return undefined, which the filter removes.
  return extractJsonLd(html)
    .flatMap((object) => [...toCards(object), toAction(object)])
    .filter((card) => card !== undefined);
}
