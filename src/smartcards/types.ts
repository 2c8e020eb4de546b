/**
 * What can be read out of a message for everyday use. Texts are trimmed, and a value that the message does not give is
 * absent. Dates and times stay as the message wrote them. Secure links begin with "https://", in any letter case.
 */

export interface OtpCard {
  kind: 'otp';
  /** 4 to 8 digits, or 6 to 8 capitals and digits. */
  code: string;
  /** Milliseconds since the epoch, when the message says how long the code is good for. */
  expiresAt?: number;
}

/** Links that a trip card offers. A label is there only when the link was found in the message's body. */
interface ManageLink {
  /** Secure. */
  manageUrl?: string;
  manageLabel?: string;
}

export interface FlightCard extends ManageLink {
  kind: 'flight';
  airline?: string;
  /** Designator and number with nothing between them. */
  flightNumber?: string;
  /** An airport code, or a place as the sender names it; may be empty. */
  from?: string;
  to?: string;
  fromCity?: string;
  toCity?: string;
  /** An ISO date-time from structured data, a clock time from free text. */
  departureTime?: string;
  arrivalTime?: string;
  durationMinutes?: number;
  /** From free text only. */
  dateText?: string;
  reservationNumber?: string;
  passenger?: string;
  /** Secure. */
  checkinUrl?: string;
  checkinLabel?: string;
}

export interface StayCard extends ManageLink {
  kind: 'stay';
  name?: string;
  address?: string;
  checkin?: string;
  checkout?: string;
  nights?: number;
  guests?: number;
  reservationNumber?: string;
}

export interface EventCard extends ManageLink {
  kind: 'event';
  name?: string;
  startDate?: string;
  endDate?: string;
  /** May be empty. */
  location?: string;
  reservationNumber?: string;
}

export interface ParcelCard {
  kind: 'parcel';
  /** Empty when the sender gave only a link. */
  trackingNumber: string;
  carrier?: string;
  /** As the sender wrote it, of any scheme, or a page that tracks the number. */
  url: string;
  expectedArrival?: string;
}

export interface OrderCard {
  kind: 'order';
  merchant?: string;
  orderNumber?: string;
  /** The price, a blank and the currency. */
  total?: string;
  /** As the sender wrote it, of any scheme. */
  url?: string;
}

/** What a link asks its reader to do. */
export type ActionIntent =
  | 'confirm'
  | 'reset-password'
  | 'sign-in'
  | 'accept'
  | 'manage-booking'
  | 'pay'
  | 'track'
  | 'view-order'
  | 'other';

export interface ActionCard {
  kind: 'action';
  intent: ActionIntent;
  /** The link's own words. */
  label: string;
  /** Secure. */
  url: string;
  /** Of `url`, as `getUrlHost` gives it. */
  host: string;
}

/** In the order in which a message shows its cards, at most one of each kind. */
export type SmartCard = OtpCard | FlightCard | StayCard | EventCard | ParcelCard | OrderCard | ActionCard;

export type TripCard = FlightCard | StayCard | EventCard;
