import { CHANGE_WORDS } from '../roles/formerWords';
import { listSentences } from '../roles/sentences';
import type { FlightCard, TripCard } from '../types';
import { foldCase } from '../wordSearch';
import { detectFlightFromText, FLIGHT_NUMBER_PATTERN } from './detectFlight';
import { CANCELLATION_WORDS, CANCELLED_WORDS, CONDITION_ENDINGS, CONDITION_WORDS } from './tripWords';
import type { MessageText } from './types';

/** Further down, a cancellation counts only if the sentence is clear. Most are conditions. */
const OPENING_LENGTH = 300;
/** Cancellations stand near the start. Behind it come terms and advertisements. */
const MAX_TEXT_LENGTH = 3000;
const MAX_LABEL_LENGTH = 40;

/** Whether a sentence says that something is cancelled, and not what happens if it is. */
function saysCancelled(sentence: string): boolean {
  const word = CANCELLATION_WORDS.find(sentence);
  if (!word || CONDITION_WORDS.isIn(sentence.slice(0, word.start))) return false;
  return !CONDITION_ENDINGS.isIn(sentence.slice(word.end).trimStart());
}

const listFlightNumbers = (text: string): string[] =>
  Array.from(text.matchAll(FLIGHT_NUMBER_PATTERN), ({ 1: airline, 2: digits }) => `${airline}${digits}`);

/** "Status: Cancelled", but not the link "Change or cancel" */
function isStatus(sentence: string): boolean {
  const word = sentence.length <= MAX_LABEL_LENGTH ? CANCELLED_WORDS.find(sentence) : null;
  return word !== null && !/\p{L}/u.test(sentence.slice(word.end));
}

/** The position behind the last sentence that says that the trip is cancelled. */
function findCancellation(text: string): number | undefined {
  const folded = foldCase(text);
  // Most messages have no such word, and searching all sentences takes a phone several milliseconds.
  if (!CANCELLATION_WORDS.isIn(folded)) return undefined;
  return listSentences(folded).findLast(({ start, end }) => {
    const sentence = folded.slice(start, end).trim();
    if (!CANCELLATION_WORDS.find(sentence)) return false;
    if (isStatus(sentence)) return true;
    const isAboutTrip = () =>
      start < OPENING_LENGTH ||
      listFlightNumbers(text.slice(start, end)).length > 0 ||
      CHANGE_WORDS(sentence).some(({ role }) => role === 'ended');
    return saysCancelled(sentence) && isAboutTrip();
  })?.end;
}

/** The flight that the message offers in place of the cancelled one. Both have to be named. */
function findReplacement({ subject = '', text, date }: MessageText, behind: number): FlightCard | undefined {
  const turn = CHANGE_WORDS(foldCase(text.slice(behind))).find(({ role }) => role === 'current');
  const start = behind + (turn?.start ?? 0);
  const rest = text.slice(start);
  const cancelled = listFlightNumbers(`${subject}\n${text.slice(0, start)}`);
  const [number, ...others] = new Set(listFlightNumbers(rest));
  // Several flights are a choice, or a journey with a change.
  if (!number || others.length > 0 || cancelled.length === 0 || cancelled.includes(number)) return undefined;
  const flight = detectFlightFromText({ subject, text: rest, date });
  return flight?.flightNumber === number ? flight : undefined;
}

/** The trip as it is valid: none if the message cancels it, or the flight in its place. */
export function findValidTrip(trip: TripCard, html: string, message: MessageText): TripCard | undefined {
  if (html.includes('ReservationCancelled')) return undefined;
  const { subject = '', text } = message;
  const end = findCancellation(text.slice(0, trip.kind === 'flight' ? MAX_TEXT_LENGTH : OPENING_LENGTH));
  if (end === undefined && !saysCancelled(foldCase(subject))) return trip;
  return trip.kind === 'flight' ? findReplacement(message, end ?? 0) : undefined;
}
