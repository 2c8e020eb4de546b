import { writeDate } from '@/ui/dates';

const DAY_MS = 24 * 60 * 60 * 1000;

type DateText = string | null | undefined;

const ISO_DATE = /^(\d{4})-(\d\d)-(\d\d)(T.+)?$/;

/**
 * Reads a date in the device's time zone; null if the text is none. `Date` alone is too lenient: it finds a date in
 * "room 5" and accepts 30 February. It also reads a day without a time as midnight in UTC.
 */
export function readDate(text: DateText): Date | null {
  const [, year, month, day, time] = ISO_DATE.exec(text ?? '') ?? [];
  const midnight = new Date(Number(year), Number(month) - 1, Number(day));
  if (midnight.getMonth() + 1 !== Number(month)) return null;
  const date = time ? new Date(text!) : midnight;
  return Number.isNaN(date.getTime()) ? null : date;
}

const toDayNumber = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / DAY_MS;

/** Counts calendar days, also across clock changes; negative for the past. */
export function countDaysUntil(text: DateText, now = new Date()): number | null {
  const date = readDate(text);
  return date && toDayNumber(date) - toDayNumber(now);
}

/** Such as "March 5, 2026". */
export function formatWorkspaceDate(text: DateText): string | null {
  const date = readDate(text);
  return date && writeDate('longDate', date);
}
