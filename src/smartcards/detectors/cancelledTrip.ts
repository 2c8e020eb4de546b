import { withoutFormerParts } from '../roles/formerParts';
import { CHANGE_WORDS } from '../roles/formerWords';
import type { TripCard } from '../types';
import { foldCase } from '../wordSearch';
import { FLIGHT_NUMBER_PATTERN } from './detectFlight';
import { CANCELLATION_WORDS } from './tripWords';
import type { MessageText } from './types';

/** A cancellation is told at the start of a message. Further down stand the conditions for one. */
const OPENING_LENGTH = 300;

const saysCancelled = (text: string): boolean => CANCELLATION_WORDS.isIn(text);

/** Whether one of the first sentences says that something "has been cancelled". */
function opensWithCancellation(text: string): boolean {
  const opening = foldCase(text.slice(0, OPENING_LENGTH));
  return CHANGE_WORDS(opening).some(
    ({ role, start, end }) => role === 'ended' && saysCancelled(opening.slice(start, end)),
  );
}

/** Whether the message names another flight as cancelled, which this one replaces. */
function isReplacement(flightNumber: string, text: string): boolean {
  const valid = withoutFormerParts(text);
  return [...text.matchAll(FLIGHT_NUMBER_PATTERN)].some(
    ({ 1: airline, 2: digits, index }) =>
      `${airline}${digits}` !== flightNumber && valid.charAt(index) !== text.charAt(index),
  );
}

/** Whether the message cancels its trip. A cancelled trip gets no card. */
export function isCancelled(trip: TripCard, html: string, { subject = '', text }: MessageText): boolean {
  if (html.includes('ReservationCancelled')) return true;
  if (trip.kind === 'stay' && opensWithCancellation(text)) return true;
  if (!saysCancelled(foldCase(subject))) return false;
  return trip.kind !== 'flight' || !trip.flightNumber || !isReplacement(trip.flightNumber, text);
}
