import { MONTH_NAMES } from '@/ui/datePicker/dayNames';
import type { AutoreplySetting } from '../types';

type Period = Partial<Pick<AutoreplySetting, 'start' | 'startDate' | 'end' | 'endDate'>>;

/** The service names the same two dates in two ways. */
export const getStart = ({ startDate, start }: Period): string | null => startDate || start || null;
export const getEnd = ({ endDate, end }: Period): string | null => endDate || end || null;

/** "5 Mar" or "5 Mar 2026" in local time; empty for what is no date. */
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

/** A picked day begins at midnight; today begins now. Not every zone has a midnight on each day: then it is the next hour. */
export function startPickedDay(picked: string, now = new Date()): string {
  const day = new Date(picked);
  const midnight = new Date(day.getFullYear(), day.getMonth(), day.getDate());
  return (midnight > now ? midnight : now).toISOString();
}

/** A picked day ends where the next one begins: with an hour more or less where the clocks change. */
export function endPickedDay(picked: string): string {
  const day = new Date(picked);
  const next = new Date(day.getFullYear(), day.getMonth(), day.getDate() + 1);
  return new Date(next.getTime() - 1).toISOString();
}

/** Nobody gets an answer any more, though the reply be switched on. */
export function isPeriodOver(period: Period, now = Date.now()): boolean {
  return Date.parse(getEnd(period) ?? '') < now;
}

/** The stop that a newly picked start leaves: one that is over bounds nothing, and one on the same day ends with it. */
export function keepEnd(start: string, end: string, now = Date.now()): string {
  if (isPeriodOver({ end }, now)) return '';
  return end !== '' && Date.parse(end) <= Date.parse(start) ? endPickedDay(start) : end;
}
