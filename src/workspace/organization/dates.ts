import { writeDate } from '@/ui/dates';

const DAY_MS = 24 * 60 * 60 * 1000;

/** A date without a time, which scripts take for midnight in Greenwich. */
const DAY_ONLY = /^(\d{4})-(\d\d)-(\d\d)$/;

type DateText = string | null | undefined;

/** As the device's calendar has it; nothing for a text that is no date. */
function readDate(text: DateText): Date | null {
  if (!text) return null;
  const [isDay, year, month, day] = DAY_ONLY.exec(text) ?? [];
  const date = isDay ? new Date(Number(year), Number(month) - 1, Number(day)) : new Date(text);
  return Number.isNaN(date.getTime()) ? null : date;
}

const toDayNumber = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / DAY_MS;

/** In whole days of the calendar, however many hours a day has; negative for what is past. */
export function countDaysUntil(text: DateText, now = new Date()): number | null {
  const date = readDate(text);
  return date && toDayNumber(date) - toDayNumber(now);
}

/** Such as "March 5, 2026". */
export function formatWorkspaceDate(text: DateText): string | null {
  const date = readDate(text);
  return date && writeDate('longDate', date);
}
