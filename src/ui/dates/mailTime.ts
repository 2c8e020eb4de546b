import { getZoneOffsets } from './zoneOffsets';

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sept', 'Oct', 'Nov', 'Dec'];

const twoDigits = (value: number) => String(value).padStart(2, '0');

const getDayKey = (date: Date) => date.getFullYear() * 10_000 + (date.getMonth() + 1) * 100 + date.getDate();

/** Today's date as a number. Rows that were drawn on another day may show a time instead of a date. */
export const getMailTimeDayKey = (): number => getDayKey(new Date());

/** The date and the device's offsets from UTC. When either changes, rows have to be drawn again. */
export const getMailDay = (): string => `${getMailTimeDayKey()} ${getZoneOffsets()}`;

/** A row shows the time for today's messages, the date for older ones, and the year for those of other years. */
export function formatMailTime(input: string | number | Date | null | undefined): string {
  if (!input) return '';
  const date = new Date(input);
  if (Number.isNaN(date.getTime())) return String(input);
  const now = new Date();
  if (getDayKey(date) === getDayKey(now)) {
    return `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
  }
  const day = `${date.getDate()} ${MONTHS[date.getMonth()]}`;
  return date.getFullYear() === now.getFullYear() ? day : `${day} ${date.getFullYear()}`;
}
