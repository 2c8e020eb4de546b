/**
 * The cards that the application shows for a message. Texts are trimmed, and a value that the message doesn't give is
 * absent. Dates and times stay as the message wrote them. Secure links begin with "https://", in upper or lower case.
 */

export interface OtpCard {
  kind: 'otp';
  /** 4 to 8 digits, or 6 to 8 capitals and digits. */
  code: string;
  /** Milliseconds since the epoch; absent if the message doesn't say how long the code is valid. */
  expiresAt?: number;
}

/**
 * The link on a trip's card for changing the booking. It has a label only if it was found in the text of the message.
 */
interface ManageLink {
  /** Secure. */
  manageUrl?: string;
  manageLabel?: string;
}

export interface FlightCard extends ManageLink {
  kind: 'flight';
  airline?: string;
  /** The airline's code and the number without a blank: "LH123". */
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
  /** The day as the text names it; absent for structured data. */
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
  /** The sender's link, which may have any scheme, or else a web page that tracks the number. */
  url: string;
  expectedArrival?: string;
}

export interface OrderCard {
  kind: 'order';
  merchant?: string;
  orderNumber?: string;
  /** The price, a blank and the currency. */
  total?: string;
  /** The sender's link, which may have any scheme. */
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
  /** The text of the link. */
  label: string;
  /** Secure. */
  url: string;
  /** The host of `url`, as `getUrlHost` returns it. */
  host: string;
}

/** In the order in which a message shows its cards, at most one of each kind. */
export type SmartCard = OtpCard | FlightCard | StayCard | EventCard | ParcelCard | OrderCard | ActionCard;

export type TripCard = FlightCard | StayCard | EventCard;
