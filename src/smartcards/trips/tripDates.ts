import { namesZone, readInstant, readIsoTime, toUtcDay } from '../isoTimes';
import type { FlightCard } from '../types';
import { foldCase } from '../wordSearch';

/**
 * Trips are shown in local time: the time that the message names, independent of the phone's time zone. To keep it
 * unchanged, the written digits are formatted as if they were UTC.
 */

const MINUTE_MS = 60_000;
const DAY_MS = 86_400_000;

const FORMS = {
  date: { weekday: 'short', month: 'short', day: 'numeric' },
  clock: { hour: 'numeric', minute: '2-digit' },
  dayMonth: { month: 'short', day: 'numeric' },
  weekday: { weekday: 'long' },
} as const satisfies Record<string, Intl.DateTimeFormatOptions>;

/** Formatters are kept, because creating one is far slower than using it. */
const formatters = new Map<keyof typeof FORMS, Intl.DateTimeFormat>();

/** Formats a time in the device's language. If that fails, returns `otherwise`. */
function write(form: keyof typeof FORMS, time: number, otherwise: string): string {
  try {
    const formatter =
      formatters.get(form) ?? new Intl.DateTimeFormat(undefined, { ...FORMS[form], timeZone: 'UTC' });
    formatters.set(form, formatter);
    return formatter.format(time).replace(/\s/g, ' ');
  } catch {
    return otherwise; // a platform may lack the names of its language
  }
}

export const isIsoDate = (text?: string): boolean => readIsoTime(text) !== undefined;

export function formatTripDate(text?: string): string | undefined {
  const time = readIsoTime(text);
  return time && text ? write('date', toUtcDay(time), text.slice(0, 10)) : text;
}

export function formatTripClock(text?: string): string | undefined {
  const time = readIsoTime(text);
  if (!time || !text) return text;
  if (!time.clock) return undefined;
  const { hours, minutes } = time.clock;
  return write('clock', Date.UTC(2000, 0, 1, hours, minutes), text.slice(11, 16));
}

export function formatWallClock(text?: string): string | undefined {
  const clock = isIsoDate(text) ? formatTripClock(text) : undefined;
  return [formatTripDate(text), clock].filter(Boolean).join(', ') || undefined;
}

/** `day` is midnight in UTC, here and below. */
export const formatDayMonth = (day: number): string =>
  write('dayMonth', day, new Date(day).toISOString().slice(5, 10));

export const formatWeekday = (day: number): string => write('weekday', day, '');

/** "2h 15m" */
export function formatDuration(minutes = 0): string | undefined {
  if (minutes <= 0) return undefined;
  const hours = Math.floor(minutes / 60);
  const rest = minutes % 60;
  return [hours && `${hours}h`, rest && `${rest}m`].filter(Boolean).join(' ');
}

/** The beginnings of each month's names in the languages of bookings. */
const MONTH_PREFIXES = [
  'jan, jän, янв, яну, січ, ene, gen, oca, sty, led, ian, tammi, ιαν, يناير, ינואר, בינואר',
  'feb, фев, лют, fév, fev, şub, lut, úno, helmi, φεβ, فبراير, פברואר, בפברואר',
  'mar, maa, мар, бер, mär, mrt, bře, már, μαρ, مارس, מרץ, במרץ',
  'apr, апр, кві, avr, abr, nis, kwi, dub, ápr, huhti, απρ, أبريل, ابريل, אפריל, באפריל',
  'may, мая, май, тра, mai, mag, maj, mei, kvě, máj, touko, μαΐ, μαι, μάι, مايو, מאי, במאי',
  'jun, июн, чер, juin, giu, haz, cze, červ, iun, jún, юни, kesä, ιουν, يونيو, יוני, ביוני',
  'jul, июл, лип, juil, lug, tem, lip, červenc, iul, júl, юли, heinä, ιουλ, يوليو, יולי, ביולי',
  'aug, авг, сер, aoû, ago, ağu, agu, sie, srp, elo, αυγ, αύγ, أغسطس, اغسطس, אוגוסט, באוגוסט',
  'sep, сен, вер, set, eyl, wrz, zář, sze, syys, σεπ, سبتمبر, ספטמבר, בספטמבר',
  'oct, окт, жов, okt, ott, eki, paź, out, říj, loka, οκτ, أكتوبر, اكتوبر, אוקטובר, באוקטובר',
  'nov, ноя, ное, лис, kas, lis, noi, marras, νοε, νοέ, نوفمبر, נובמבר, בנובמבר',
  'dec, дек, гру, déc, dic, ara, gru, dez, des, pro, joulu, δεκ, ديسمبر, דצמבר, בדצמבר',
];
const MONTHS: ReadonlyMap<string, number> = new Map(
  MONTH_PREFIXES.flatMap((prefixes, index) =>
    foldCase(prefixes)
      .split(', ')
      .map((prefix): [string, number] => [prefix, index + 1]),
  ),
);
const LONGEST_PREFIX = 8;

/**
 * The number of a month, January being 1; 0 if the word is no month. Longer beginnings are tried first: the Finnish
 * November begins like March, and the Czech July like June.
 */
export function readMonth(word: string): number {
  const name = foldCase(word);
  for (let length = Math.min(name.length, LONGEST_PREFIX); length > 2; length -= 1) {
    const month = MONTHS.get(name.slice(0, length));
    if (month) return month;
  }
  return 0;
}

interface WrittenDay {
  day: number;
  month: number;
  year?: number;
}

/**
 * Reads "12.03.2027", "12/03/27", "12-03-2027", "2027/03/12", "12 tháng 3", "2027年3月12日", and without a year "12.03."
 * and "3月12日".
 */
function readNumericDay(text: string): WrittenDay | undefined {
  const yearFirst =
    /(?:(\d{4})[年년]\s?)?(\d{1,2})[月월]\s?(\d{1,2})[日일]/.exec(text) ??
    /(?<![\d./])(\d{4})[./]\s?(\d{1,2})[./]\s?(\d{1,2})(?!\d)/.exec(text);
  if (yearFirst) {
    const [year, month, day] = yearFirst.slice(1).map(Number);
    return { day: day!, month: month!, year: year || undefined };
  }
  const dayFirst =
    /(\d{1,2})[./] ?(\d{1,2})[./] ?(\d{2,4})/.exec(text) ??
    /(?<!\d)(\d{1,2})-(\d{1,2})-(\d{4})/.exec(text) ??
    /(?<!\d)(\d{1,2})\s+(?:tháng|thg)\s+(\d{1,2})(?:,?\s+(?:năm\s+)?(\d{4}))?/i.exec(text) ??
    /^(\d{1,2})\.(\d{1,2})\.$/.exec(text.trim());
  if (!dayFirst) return undefined;
  const [day, month, year] = dayFirst.slice(1).map(Number);
  return { day: day!, month: month!, year: year! < 100 ? 2000 + year! : year || undefined };
}

/** Reads "5. März", "5th of March", "Mar 5", and "05MAR" as on tickets. */
function readNamedDay(text: string): WrittenDay | undefined {
  const year = Number(/\b20\d{2}\b/.exec(text)?.[0]) || undefined;
  const [, hungarianName, hungarianDay] = /20\d\d\. (\p{L}{3,})\.? (\d{1,2})/u.exec(text) ?? [];
  if (hungarianName) return { day: Number(hungarianDay), month: readMonth(hungarianName), year };
  const [, day, name] =
    /(\d{1,2})(?:(?:\.|er|º|st|nd|rd|th)?\s+(?:de\s+|of\s+)?|[-/]|(?=[A-Z]{3}))(\p{L}{3,})/u.exec(text) ?? [];
  if (name && readMonth(name)) return { day: Number(day), month: readMonth(name), year };
  const [, nameBefore, dayAfter] = /(?<!\p{L})(\p{L}{3,})\.?\s+(\d{1,2})(?!\d)/u.exec(text) ?? [];
  if (nameBefore && readMonth(nameBefore))
    return { day: Number(dayAfter), month: readMonth(nameBefore), year };
  return undefined;
}

/** A date without a year that would lie further in the past means next year. */
const LONGEST_PAST_MS = 180 * DAY_MS;

/** The year of a date that names none: the one that puts it near to the day of writing. */
function inferYear(day: number, month: number, writtenAt: number): number {
  const year = new Date(writtenAt).getUTCFullYear();
  return Date.UTC(year, month - 1, day) < writtenAt - LONGEST_PAST_MS ? year + 1 : year;
}

/** The day that a text names, as midnight in UTC. `writtenAt` tells which year is meant when the text doesn't. */
export function parseLooseDate(text = '', writtenAt = Date.now()): number | undefined {
  const iso = readIsoTime(text);
  if (iso) return toUtcDay(iso);
  const { day = 0, month = 0, year } = readNumericDay(text) ?? readNamedDay(text) ?? {};
  if (day < 1 || day > 31 || month < 1 || month > 12) return undefined;
  return Date.UTC(year ?? inferYear(day, month, writtenAt), month - 1, day);
}

/** American dates put the month first, and "03/05/2027" doesn't show which order it has. */
const swapDayAndMonth = (text?: string) => text?.replace(/(\d{1,2})\/(\d{1,2})(?=\/\d{2})/, '$2/$1');

interface StayDays {
  arrival?: number;
  departure?: number;
}

/** Both days of a stay as midnights in UTC. If day and month can be read in either order, the shorter stay counts. */
export function readStayDays(checkin?: string, checkout?: string, writtenAt?: number): StayDays {
  const read = (from?: string, to?: string): StayDays => {
    const arrival = parseLooseDate(from, writtenAt);
    // Counting from the arrival gives a departure after New Year the right year.
    return { arrival, departure: parseLooseDate(to, arrival ?? writtenAt) };
  };
  const getNights = ({ arrival = Number.NaN, departure = Number.NaN }: StayDays) =>
    departure > arrival ? departure - arrival : Number.POSITIVE_INFINITY;
  const asWritten = read(checkin, checkout);
  const swapped = read(swapDayAndMonth(checkin), swapDayAndMonth(checkout));
  return getNights(swapped) < getNights(asWritten) ? swapped : asWritten;
}

export interface FlightWindow {
  /** Milliseconds since the epoch. The arrival is always later than the departure. */
  departure: number;
  arrival: number;
  /** True if the message names no time zones. The times then count as the device's local time. */
  approximate: boolean;
}

/** The first time of day in a text. */
export function readClock(text = ''): { hours: number; minutes: number } | undefined {
  const written = readIsoTime(text)?.clock;
  if (written) return written;
  const [, hour, minute, half = ''] = /(\d{1,2})[:h](\d{2})\s*([ap]?)/i.exec(text) ?? [];
  if (!hour) return undefined;
  let hours = Number(hour);
  if (half.toLowerCase() === 'p' && hours < 12) hours += 12;
  if (half.toLowerCase() === 'a' && hours === 12) hours = 0;
  const minutes = Number(minute);
  return hours < 24 && minutes < 60 ? { hours, minutes } : undefined;
}

/**
 * The day of the departure. Beside an American time such as "7:20 PM", "03/05/2027" can mean March or May, so it gives
 * no day.
 */
function readFlightDay({ dateText, departureTime = '' }: FlightCard, writtenAt?: number): number | undefined {
  if (isIsoDate(departureTime)) return parseLooseDate(departureTime);
  const day = parseLooseDate(dateText, writtenAt);
  const swapped = parseLooseDate(swapDayAndMonth(dateText), writtenAt);
  const isEither =
    day !== undefined && swapped !== undefined && swapped !== day && /\d\s?[ap]\.?m/i.test(departureTime);
  return isEither ? undefined : (day ?? swapped);
}

export function flightWindow(card: FlightCard, writtenAt?: number): FlightWindow | null {
  const { departureTime = '', arrivalTime = '', durationMinutes } = card;
  if (namesZone(departureTime) && namesZone(arrivalTime)) {
    const [departure, arrival] = [readInstant(departureTime), readInstant(arrivalTime)];
    return arrival > departure ? { departure, arrival, approximate: false } : null;
  }

  const day = readFlightDay(card, writtenAt);
  if (day === undefined) return null;
  const placeOnDay = (clock: ReturnType<typeof readClock>, on = day) => {
    const date = new Date(on);
    const [year, month] = [date.getUTCFullYear(), date.getUTCMonth()];
    return clock && new Date(year, month, date.getUTCDate(), clock.hours, clock.minutes).getTime();
  };
  const departure = placeOnDay(readClock(departureTime));
  // A long flight lands up to two days after its departure. A later date doesn't belong to this flight.
  const landing = isIsoDate(arrivalTime) ? parseLooseDate(arrivalTime) : undefined;
  const isLater = landing !== undefined && landing > day && landing <= day + 2 * DAY_MS;
  let arrival = placeOnDay(readClock(arrivalTime), isLater ? landing : day);
  if (departure === undefined) return null;
  if (durationMinutes) arrival = departure + durationMinutes * MINUTE_MS;
  else if (arrival !== undefined && arrival <= departure) arrival += DAY_MS;
  return arrival !== undefined && arrival > departure ? { departure, arrival, approximate: true } : null;
}

export interface FlightProgress {
  phase: 'scheduled' | 'in-air' | 'landed';
  /** From 0 to 1. */
  progress: number;
}

export function flightPhaseAt(window: FlightWindow | null, now: number): FlightProgress {
  if (!window || now < window.departure) return { phase: 'scheduled', progress: 0 };
  const { departure, arrival } = window;
  if (now >= arrival) return { phase: 'landed', progress: 1 };
  return { phase: 'in-air', progress: (now - departure) / (arrival - departure) };
}
