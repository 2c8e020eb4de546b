/*
 * Turns the data of a flight, stay or event into the texts and links on its card. `describeTrip`
 * picks a builder by kind, and the builder gets its dates, times and durations from `./tripDates`.
 * Missing values are dropped by `join`, `listDetails` and `listButtons`, so a sparse message gives
 * a shorter card and not one with gaps. `tripCardKey` is apart from that path and only identifies
 * the trip.
 */
import type { EventCard, FlightCard, StayCard, TripCard } from '../types';
import {
  type FlightWindow,
  flightWindow,
  formatDayMonth,
  formatDuration,
  formatTripClock,
  formatTripDate,
  formatWallClock,
  formatWeekday,
  isIsoDate,
  readStayDays,
} from './tripDates';

/** The texts and links on the card of a trip. */
export interface TripContent {
  title: string;
  expandedSubtitle?: string;
  collapsedSubtitle?: string;
  route?: Route;
  details: DetailContent[];
  buttons: { label: string; url: string }[];
}

export interface EndpointContent {
  big?: string;
  small?: string;
}

/**
 * `kind` decides which of the last fields exist. A null `window` means that the flight's times
 * couldn't be placed, while its written times can still be shown at the endpoints.
 */
type Route = {
  from: EndpointContent;
  to: EndpointContent;
  /** The trip's key in the record of animations that have been shown. */
  introKey: string;
} & ({ kind: 'flight'; window: FlightWindow | null; duration?: string } | { kind: 'stay'; nights?: string });

export interface DetailContent {
  label: string;
  value: string;
  isCopyable?: boolean;
}

/**
 * Skips empty parts, so "9:05 PM" without an arrival gets no dangling dash. When nothing is left,
 * the empty string becomes undefined, which lets callers fall back with `??`.
 */
const join = (separator: string, ...parts: readonly (string | undefined)[]): string | undefined =>
  parts.filter(Boolean).join(separator) || undefined;

/** The details that have a value. */
const listDetails = (...details: readonly (Omit<DetailContent, 'value'> & { value?: string })[]) =>
  details.filter((detail): detail is DetailContent => Boolean(detail.value));

/**
 * An empty URL drops the button like a missing one. The type guard tells the compiler that `url`
 * is present afterwards.
 */
const listButtons = (...buttons: readonly { label: string; url?: string }[]) =>
  buttons.filter((button): button is { label: string; url: string } => Boolean(button.url));

/** A key for the trip, which is the same in every message about it. */
export function tripCardKey(card: TripCard): string {
  // Gives an empty string for cards of another kind, so each part of the key keeps its place
  // between the bars.
  const ofKind = (kind: TripCard['kind'], ...parts: readonly (string | undefined)[]) =>
    card.kind === kind ? parts.map((part) => part ?? '').join('') : '';
  // The casts only serve to read fields that the card's kind may not have; `ofKind` ignores them
  // unless the kind matches. `name` is read once for both stays and events.
  const { flightNumber, departureTime } = card as FlightCard;
  const { name, checkin } = card as StayCard;
  const { startDate } = card as EventCard;
  return [
    card.kind,
    card.reservationNumber ?? '',
    ofKind('flight', flightNumber, departureTime),
    ofKind('stay', name, checkin),
    ofKind('event', name, startDate),
  ].join('|');
}

/** `writtenAt` is when the message was written. It tells the year of dates that name none. */
export function describeTrip(card: TripCard, writtenAt: number | undefined): TripContent {
  if (card.kind === 'flight') return describeFlightCard(card, writtenAt);
  // An event needs no `writtenAt`, since its date is only formatted and a text without a year is
  // shown unchanged.
  return card.kind === 'stay' ? describeStay(card, writtenAt) : describeEvent(card);
}

function describeFlightCard(card: FlightCard, writtenAt: number | undefined): TripContent {
  const { airline, flightNumber, from, to, fromCity, toCity, departureTime, dateText } = card;
  const departure = formatTripClock(departureTime);
  const arrival = formatTripClock(card.arrivalTime);
  const date = isIsoDate(departureTime) ? formatTripDate(departureTime) : dateText;
  // An arrival without a departure is left out of the subtitles.
  const times = departure && join(' – ', departure, arrival);
  const writeWay = (start?: string, end?: string) => (start && end ? `${start} to ${end}` : undefined);
  // The title uses a pair only if both of its ends are known, so a city is never combined with a
  // `from` or `to` value. After both pairs come the airline and then a fixed text.
  return {
    title: writeWay(fromCity, toCity) ?? writeWay(from, to) ?? airline ?? 'Your flight',
    expandedSubtitle: date ?? times,
    collapsedSubtitle: join(' • ', date, times),
    route:
      from && to
        ? {
            kind: 'flight',
            from: { big: from, small: departure },
            to: { big: to, small: arrival },
            window: flightWindow(card, writtenAt),
            duration: formatDuration(card.durationMinutes),
            introKey: [flightNumber, from, to, departureTime, dateText].join('|'),
          }
        : undefined,
    details: listDetails(
      { label: 'Confirmation', value: card.reservationNumber, isCopyable: true },
      { label: airline ?? 'Flight', value: flightNumber, isCopyable: true },
    ),
    buttons: listButtons(
      { label: card.checkinLabel ?? 'Check-in', url: card.checkinUrl },
      { label: card.manageLabel ?? 'Manage booking', url: card.manageUrl },
    ),
  };
}

const DAY_MS = 86_400_000;

/** Reads both days of a stay. If one is unreadable, the other may be misread too, so neither counts. */
function readDays(checkin?: string, checkout?: string, writtenAt?: number) {
  const { arrival, departure } = readStayDays(checkin, checkout, writtenAt);
  // A missing day doesn't count as unreadable: a stay with only a check-in keeps that day.
  const areReadable = (arrival !== undefined || !checkin) && (departure !== undefined || !checkout);
  return areReadable ? { arrival, departure } : {};
}

function describeStay(card: StayCard, writtenAt: number | undefined): TripContent {
  const { name, address, checkin, checkout } = card;
  const { arrival, departure } = readDays(checkin, checkout, writtenAt);
  const areKnown = arrival !== undefined && departure !== undefined;
  // A number of nights in the message wins over the dates. Otherwise, both days being midnights in
  // UTC, no change to summer time can make the division uneven: Mar 14 to Mar 16 gives 2. Zero and
  // less give no text.
  const count = card.nights ?? (areKnown ? (departure - arrival) / DAY_MS : 0);
  const nights = count > 0 ? `${count} ${count === 1 ? 'night' : 'nights'}` : undefined;
  // Formatted days appear only as a pair; otherwise whatever the message says is joined.
  const dates = areKnown
    ? `${formatDayMonth(arrival)} – ${formatDayMonth(departure)}`
    : join(' – ', formatWallClock(checkin), formatWallClock(checkout));
  const describeDay = (day: number | undefined, text: string | undefined): EndpointContent =>
    day === undefined ? { big: text } : { big: formatDayMonth(day), small: formatWeekday(day) };
  // An address replaces dates and nights in both subtitles, but the days remain in the route.
  return {
    title: name ?? 'Your stay',
    expandedSubtitle: address ?? dates,
    collapsedSubtitle: address ?? join(' • ', dates, nights),
    route: {
      kind: 'stay',
      from: describeDay(arrival, checkin),
      to: describeDay(departure, checkout),
      nights,
      introKey: ['stay', name, checkin, checkout].join('|'),
    },
    details: listDetails(
      { label: 'Length', value: nights },
      { label: 'Guests', value: card.guests ? String(card.guests) : undefined },
      { label: 'Confirmation', value: card.reservationNumber, isCopyable: true },
    ),
    buttons: listButtons({ label: card.manageLabel ?? 'View details', url: card.manageUrl }),
  };
}

function describeEvent(card: EventCard): TripContent {
  // Covers dates with and without a time: "Fri, Mar 14, 7:30 PM" or just the day.
  const when = formatWallClock(card.startDate);
  return {
    title: card.name ?? 'Your event',
    expandedSubtitle: when,
    collapsedSubtitle: join(' • ', when, card.location),
    details: listDetails(
      { label: 'Location', value: card.location },
      { label: 'Confirmation', value: card.reservationNumber, isCopyable: true },
    ),
    buttons: listButtons({ label: card.manageLabel ?? 'View details', url: card.manageUrl }),
  };
}
