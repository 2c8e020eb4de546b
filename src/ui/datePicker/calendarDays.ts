/** A calendar day in local time, such as "2026-03-05". Sorted as texts, days are in the order of time. */
export type DayText = string;

const twoDigits = (value: number) => String(value).padStart(2, '0');

export function toDayText(date: Date): DayText {
  const year = String(date.getFullYear()).padStart(4, '0');
  return `${year}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
}

/** Midnight in local time. Returns an invalid date if the text names no day. */
export function getLocalDateFromCalendarString(day: DayText): Date {
  const [year, month, date] = day.split('-').map(Number);
  return year && month && date ? new Date(year, month - 1, date) : new Date(Number.NaN);
}

export const isValidDate = (date: Date | null | undefined): date is Date =>
  !!date && !Number.isNaN(date.getTime());

/** The date that the picker opens on. */
export function getSafeInitialDate(initialDate: string, minDate: Date | undefined, now = new Date()): Date {
  const initial = new Date(initialDate);
  if (!isValidDate(minDate)) return isValidDate(initial) ? initial : now;
  return isValidDate(initial) && initial >= minDate ? initial : new Date(minDate);
}

/** The chosen day with the time of day of the former date, or 10:00 if there was none. */
export function combineDayAndTime(day: DayText, initialDate: string, minDate: Date | undefined): Date | null {
  const date = getLocalDateFromCalendarString(day);
  if (!isValidDate(date)) return null;
  const time = new Date(initialDate);
  if (isValidDate(time)) {
    date.setHours(time.getHours(), time.getMinutes(), time.getSeconds(), time.getMilliseconds());
  } else {
    date.setHours(10);
  }
  return isValidDate(minDate) && date < minDate ? minDate : date;
}

/** The first day of the month that lies `by` months away. */
export function moveMonth(month: DayText, by: number): DayText {
  const date = getLocalDateFromCalendarString(month);
  return toDayText(new Date(date.getFullYear(), date.getMonth() + by, 1));
}

/** The weeks of a month, beginning with Sunday. Days of neighbouring months are null. */
export function getWeeks(month: DayText): (DayText | null)[][] {
  const first = getLocalDateFromCalendarString(month);
  const [year, index] = [first.getFullYear(), first.getMonth()];
  const before = new Date(year, index, 1).getDay();
  const count = new Date(year, index + 1, 0).getDate();
  const weeks = Math.ceil((before + count) / 7);
  return Array.from({ length: weeks }, (_, week) =>
    Array.from({ length: 7 }, (_, weekday) => {
      const date = week * 7 + weekday - before + 1;
      return date >= 1 && date <= count ? toDayText(new Date(year, index, date)) : null;
    }),
  );
}
