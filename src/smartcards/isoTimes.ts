/** Points in time as machines write them: "2025-03-14", "2025-03-14T10:30:00+01:00". */

export interface IsoTime {
  year: number;
  /** From 1. */
  month: number;
  day: number;
  clock?: { hours: number; minutes: number };
}

/** The digits at the start of a text, whatever follows them; nothing for a text that begins otherwise. */
export function readIsoTime(text = ''): IsoTime | undefined {
  const digits = /^(\d{4})-(\d{2})-(\d{2})(?:[T ](\d{2}):(\d{2}))?/.exec(text);
  if (!digits) return undefined;
  const [year = 0, month = 0, day = 0, hours = 0, minutes = 0] = digits.slice(1).map(Number);
  return { year, month, day, clock: digits[4] ? { hours, minutes } : undefined };
}

/** Midnight in UTC; a day that its month doesn't have counts on into the next. */
export const toUtcDay = ({ year, month, day }: IsoTime): number => Date.UTC(year, month - 1, day);

export const namesZone = (text = ''): boolean => /(?:Z|[+-]\d{2}:?\d{2})$/.test(text);

/** The moment that a text with a zone means; not every engine reads an offset without its colon. */
export const readInstant = (text: string): number =>
  Date.parse(text.replace(/([+-]\d{2})(\d{2})$/, '$1:$2').replace(' ', 'T'));
