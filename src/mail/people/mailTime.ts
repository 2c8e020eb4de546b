const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sept', 'Oct', 'Nov', 'Dec'];

const twoDigits = (value: number) => String(value).padStart(2, '0');

const getDayKey = (date: Date) => date.getFullYear() * 10_000 + (date.getMonth() + 1) * 100 + date.getDate();

/** Today's date as a number. Rows written on another day may still say a time where a date belongs. */
export const getMailTimeDayKey = (): number => getDayKey(new Date());

/** Today, and the device's distance from Greenwich. Rows written before either changed may show a wrong time. */
export const getMailDay = (): string => `${getMailTimeDayKey()} ${new Date().getTimezoneOffset()}`;

/** The time of a row: of today's mail the clock, of older mail the date, with the year once it is over. */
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
