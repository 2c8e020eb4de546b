import { getZoneOffsets } from './zoneOffsets';

const DATE = { month: 'short', day: 'numeric' } as const;
const DATE_WITH_YEAR = { ...DATE, year: 'numeric' } as const;
const CLOCK_12 = { hour: 'numeric', minute: '2-digit', hourCycle: 'h12' } as const;
const CLOCK_24 = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const;

/** The formats of dates and times. */
const FORMS = {
  weekday: { weekday: 'short' },
  date: DATE,
  dateWithYear: DATE_WITH_YEAR,
  longDate: { month: 'long', day: 'numeric', year: 'numeric' },
  dateWithShortYear: { ...DATE, year: '2-digit' },
  time12h: CLOCK_12,
  time24h: CLOCK_24,
  full12h: { weekday: 'short', ...DATE_WITH_YEAR, ...CLOCK_12 },
  full24h: { weekday: 'short', ...DATE_WITH_YEAR, ...CLOCK_24 },
} as const satisfies Record<string, Intl.DateTimeFormatOptions>;

export type DateForm = keyof typeof FORMS;

/** Creating a formatter takes far longer than using it, and each row of a long list has a date. */
const MAX_FORMATTERS = 32;
const formatters = new Map<string, Intl.DateTimeFormat>();

function getFormatter(form: DateForm, timeZone: string | undefined): Intl.DateTimeFormat {
  // A formatter keeps the time zone in which it was created. After a journey the device's offsets differ, and a new one
  // is created.
  const key = `${form} ${timeZone ?? getZoneOffsets()}`;
  const known = formatters.get(key);
  if (known) return known;

  const formatter = new Intl.DateTimeFormat('en-US', { ...FORMS[form], timeZone });
  if (formatters.size >= MAX_FORMATTERS) formatters.delete(formatters.keys().next().value!);
  formatters.set(key, formatter);
  return formatter;
}

/** Throws for a time zone that the platform doesn't know. */
export function writeDate(form: DateForm, date: Date, timeZone?: string | null): string {
  const text = getFormatter(form, timeZone || undefined)
    .format(date)
    // JavaScript engines put different kinds of space before "AM" and "PM".
    .replace(/\s/g, ' ');
  // Some engines write midnight as 24:00 in every format.
  return form.endsWith('24h') ? text.replace(/\b24(?=:\d\d$)/, '00') : text;
}
