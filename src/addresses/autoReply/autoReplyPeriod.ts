import { MONTH_NAMES } from '@/ui/datePicker/dayNames';
import type { AutoreplySetting } from '../types';

type Period = Partial<Pick<AutoreplySetting, 'start' | 'startDate' | 'end' | 'endDate'>>;

/** The service sends each date under either of two names. */
export const getStart = ({ startDate, start }: Period): string | null => startDate || start || null;
export const getEnd = ({ endDate, end }: Period): string | null => endDate || end || null;

/** "5 Mar" or "5 Mar 2026" in local time; empty if `iso` is no date. */
export function writeShortDay(iso: string | null, { withYear = false } = {}): string {
  const date = new Date(iso ?? '');
  if (Number.isNaN(date.getTime())) return '';
  const day = `${date.getDate()} ${MONTH_NAMES[date.getMonth()]!.slice(0, 3)}`;
  return withYear ? `${day} ${date.getFullYear()}` : day;
}

export function describePeriod(period: Period): string {
  const start = writeShortDay(getStart(period));
  const end = writeShortDay(getEnd(period));
  if (start && end) return `${start} – ${end}`;
  if (start) return `From ${start}`;
  return end ? `Until ${end}` : 'No dates set';
}

/**
 * The start of a picked day: midnight, or now if it is today. Where clocks skip midnight on that day, it is the first
 * hour after.
 */
export function startPickedDay(picked: string, now = new Date()): string {
  const day = new Date(picked);
  const midnight = new Date(day.getFullYear(), day.getMonth(), day.getDate());
  return (midnight > now ? midnight : now).toISOString();
}

/** The last millisecond of a picked day, also on days of 23 or 25 hours. */
export function endPickedDay(picked: string): string {
  const day = new Date(picked);
  const next = new Date(day.getFullYear(), day.getMonth(), day.getDate() + 1);
  return new Date(next.getTime() - 1).toISOString();
}

/** After the last day the service sends no replies, even if the auto-reply is on. */
export function isPeriodOver(period: Period, now = Date.now()): boolean {
  return Date.parse(getEnd(period) ?? '') < now;
}

/**
 * The end date after a new start was picked: a past one is removed, and one before the start becomes the start's own
 * day.
 */
export function keepEnd(start: string, end: string, now = Date.now()): string {
  if (isPeriodOver({ end }, now)) return '';
  return end !== '' && Date.parse(end) <= Date.parse(start) ? endPickedDay(start) : end;
}
