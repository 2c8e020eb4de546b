/**
 * The order matches getMonth(), with January at 0.
 */
export const MONTH_NAMES = [
  ...['January', 'February', 'March', 'April', 'May', 'June'],
  ...['July', 'August', 'September', 'October', 'November', 'December'],
] as const;

/**
 * The order matches getDay() and the columns of getWeeks, both of which begin with Sunday.
 */
export const WEEKDAY_NAMES = [
  ...['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'],
] as const;

/** "Thursday, 5 March 2026" */
export const writeDay = (date: Date): string =>
  `${WEEKDAY_NAMES[date.getDay()]}, ${date.getDate()} ${MONTH_NAMES[date.getMonth()]} ${date.getFullYear()}`;
