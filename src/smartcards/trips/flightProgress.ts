import { type FlightWindow, flightPhaseAt, formatDuration } from './tripDates';

const MINUTE_MS = 60_000;
/** The time until the departure is shown from this long before it. */
const COUNTDOWN_MS = 86_400_000;

const writeTimeUntil = (time: number, now: number) =>
  formatDuration(Math.max(1, Math.ceil((time - now) / MINUTE_MS)));

/** Where a flight is in its time: how long until it leaves or lands, or that it has landed. Else its duration. */
export function describeProgress(
  window: FlightWindow | null,
  duration: string | undefined,
  now: number,
): string | undefined {
  if (!window) return duration;
  const { phase } = flightPhaseAt(window, now);
  if (phase === 'landed') return 'Landed';
  if (phase === 'in-air') return `${writeTimeUntil(window.arrival, now)} left`;
  return window.departure - now < COUNTDOWN_MS ? `in ${writeTimeUntil(window.departure, now)}` : duration;
}
