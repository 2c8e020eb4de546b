/** Reads ISO dates and times: "2025-03-14", "2025-03-14T10:30:00+01:00". */

interface IsoTime {
  year: number;
  /** January is 1. */
  month: number;
  day: number;
  clock?: { hours: number; minutes: number };
}

/** Reads the date, and the time if there is one, at the start of a text. */
export function readIsoTime(text = ''): IsoTime | undefined {
  const digits = /^(\d{4})-(\d{2})-(\d{2})(?:[T ](\d{2}):(\d{2}))?/.exec(text);
  if (!digits) return undefined;
  const [year = 0, month = 0, day = 0, hours = 0, minutes = 0] = digits.slice(1).map(Number);
  return { year, month, day, clock: digits[4] ? { hours, minutes } : undefined };
}

/** Midnight in UTC. An impossible day runs into the next month: 30 February is 1 or 2 March. */
export const toUtcDay = ({ year, month, day }: IsoTime): number => Date.UTC(year, month - 1, day);

export const namesZone = (text = ''): boolean => /(?:Z|[+-]\d{2}:?\d{2})$/.test(text);

/**
 * The instant that a time with a zone names. Adds the colon to an offset such as "+0100", which some JavaScript engines
 * need.
 */
export const readInstant = (text: string): number =>
  Date.parse(text.replace(/([+-]\d{2})(\d{2})$/, '$1:$2').replace(' ', 'T'));
