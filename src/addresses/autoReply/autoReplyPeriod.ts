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

/** Who is away for one day picks it twice, and is away until it ends. */
export function settleEnd(start: string, end: string): string | null {
  const last = Date.parse(end);
  const day = new Date(start);
  if (Number.isNaN(last)) return null;
  if (last > day.getTime() || Number.isNaN(day.getTime())) return end;
  day.setHours(23, 59, 59, 999);
  return day.toISOString();
}
