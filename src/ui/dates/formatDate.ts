import { type DateForm, writeDate } from './writeDate';

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;
const DAY_MS = 24 * HOUR_MS;

/** A point in time: a text as the service sends it, milliseconds since 1970, or a date. */
export type DateInput = string | number | Date | null | undefined;

/** "12h" is the 12-hour clock, anything else the 24-hour clock. */
type TimeFormat = string | null | undefined;

type TimeZone = string | null | undefined;

/** Returns undefined for a text that is no date. */
function parseDate(input: DateInput): Date | undefined {
  if (input === null || input === undefined) return undefined;
  const date = new Date(input);
  return Number.isNaN(date.getTime()) ? undefined : date;
}

function clockForm(form: 'time' | 'full', format: TimeFormat): DateForm {
  return `${form}${format === '12h' ? '12h' : '24h'}`;
}

/** Counts calendar days in the device's time zone. A day of 23 or 25 hours counts as one. */
function calendarDaysAgo(date: Date): number {
  const now = new Date();
  const today = Date.UTC(now.getFullYear(), now.getMonth(), now.getDate());
  return (today - Date.UTC(date.getFullYear(), date.getMonth(), date.getDate())) / DAY_MS;
}

function isThisYear(date: Date): boolean {
  return date.getFullYear() === new Date().getFullYear();
}

function writeShortDate(date: Date, timeZone?: TimeZone): string {
  return writeDate(isThisYear(date) ? 'date' : 'dateWithYear', date, timeZone);
}

function ago(count: number, unit: 'minute' | 'hour' | 'day'): string {
  return `${count} ${unit}${count === 1 ? '' : 's'} ago`;
}

function describeAge(date: Date): string | undefined {
  const age = Date.now() - date.getTime();
  if (age < MINUTE_MS) return 'just now';
  if (age < HOUR_MS) return ago(Math.floor(age / MINUTE_MS), 'minute');
  if (age < DAY_MS) return ago(Math.round(age / HOUR_MS), 'hour');
  if (age < 30 * DAY_MS) return ago(Math.floor(age / DAY_MS), 'day');
  return undefined;
}

/** "12 min ago", "3 hours ago", then the date. */
export function formatMobileShortTimestamp(input: DateInput, timeZone?: TimeZone): string {
  const date = parseDate(input);
  if (!date) return '';

  const age = Date.now() - date.getTime();
  if (age < MINUTE_MS) return 'just now';
  if (age < HOUR_MS) return `${Math.floor(age / MINUTE_MS)} min ago`;
  if (age < DAY_MS) return ago(Math.round(age / HOUR_MS), 'hour');
  try {
    return writeDate(isThisYear(date) ? 'date' : 'dateWithShortYear', date, timeZone);
  } catch {
    return ''; // a profile may name a zone that this device doesn't know
  }
}

/** "Wed, Jan 15, 2025, 3:07 PM (2 hours ago)" */
export function formatMobileFullTimestamp(
  input: DateInput,
  format: TimeFormat = '12h',
  timeZone?: TimeZone,
): string {
  const date = parseDate(input);
  if (!date) return '';
  try {
    const text = writeDate(clockForm('full', format), date, timeZone);
    const age = describeAge(date);
    return age ? `${text} (${age})` : text;
  } catch {
    return ''; // a profile may name a zone that this device doesn't know
  }
}

/** How long ago a session was last used. Rounds down to whole units, so that nothing looks older than it is. */
export function formatLastActivity(input: DateInput): string {
  const date = parseDate(input);
  if (!date) return '';

  const age = Date.now() - date.getTime();
  if (age < MINUTE_MS) return 'Just now';
  if (age < HOUR_MS) return ago(Math.floor(age / MINUTE_MS), 'minute');
  if (age < DAY_MS) return ago(Math.floor(age / HOUR_MS), 'hour');
  if (age < 7 * DAY_MS) return ago(Math.floor(age / DAY_MS), 'day');
  return writeShortDate(date);
}

/** The full date and time; `compact` is for list rows: the time today, the date before. */
export function formatMessageDate(
  input: DateInput,
  format: TimeFormat = '12h',
  timeZone?: TimeZone,
  compact = false,
): string {
  const date = parseDate(input);
  if (!date) return '';
  try {
    if (!compact) return writeDate(clockForm('full', format), date, timeZone);
    if (calendarDaysAgo(date) === 0) return writeDate(clockForm('time', format), date, timeZone);
    return writeShortDate(date, timeZone);
  } catch (error) {
    console.error('Error formatting message date:', error);
    return '';
  }
}

/** The time today, the weekday within the last week, the date before. */
export function formatMobileThreadDate(
  input: DateInput,
  format: TimeFormat = '12h',
  timeZone?: TimeZone,
): string {
  const date = parseDate(input);
  if (!date) return '';
  try {
    const daysAgo = calendarDaysAgo(date);
    if (daysAgo === 0) return writeDate(clockForm('time', format), date, timeZone);
    if (daysAgo < 7) return writeDate('weekday', date, timeZone);
    return writeShortDate(date, timeZone);
  } catch (error) {
    console.error('Error formatting mobile thread date:', error);
    return '';
  }
}

interface TimeLeft {
  type: 'day' | 'hour' | 'minute';
  value: string;
}

export function timeUntil(input: DateInput): TimeLeft {
  const left = (parseDate(input)?.getTime() ?? 0) - Date.now();
  if (left >= DAY_MS) return { type: 'day', value: `${Math.floor(left / DAY_MS)} d` };
  if (left >= HOUR_MS) return { type: 'hour', value: `${Math.floor(left / HOUR_MS)} h` };
  return { type: 'minute', value: `${Math.max(0, Math.floor(left / MINUTE_MS))} m` };
}

/** Whether a password-protected message can no longer be opened. */
export function isExpiredEncryptionMessage(expiredAt: DateInput): boolean {
  const date = parseDate(expiredAt);
  return date !== undefined && date.getTime() < Date.now();
}

export function getDaysPeriodText(days = 1): string {
  return days === 1 ? '1 day' : `${days} days`;
}
