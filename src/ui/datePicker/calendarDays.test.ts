/*
 * Checks the day arithmetic behind the date picker. Inputs and expected dates are built from local
 * parts, so the results don't depend on the time zone in which the tests run.
 */
import { expect, test } from 'vitest';
import { combineDayAndTime, getSafeInitialDate, getWeeks, moveMonth, toDayText } from './calendarDays';

/**
 * Months count from 0 here but from 1 in day texts: local(2026, 3, 9) is "2026-04-09".
 */
const local = (...parts: [number, number, number, number?, number?]) => new Date(...parts);
const iso = (date: Date) => date.toISOString();
const MIN = local(2026, 2, 5, 9, 15);
const NOW = local(2026, 2, 5, 9);

test.each<[string, string, Date | undefined, Date]>([
  ['a later date', iso(local(2026, 3, 1, 14, 30)), MIN, local(2026, 3, 1, 14, 30)],
  ['one before the earliest', iso(local(2026, 1, 1)), MIN, MIN],
  ['no date', '', MIN, MIN],
  ['no date without an earliest', 'soon', undefined, NOW],
])('opens on a date that can be chosen: %s', (_, initial, min, opened) => {
  expect(getSafeInitialDate(initial, min, NOW)).toEqual(opened);
});

test('a picked day keeps the time of day, and is never too early', () => {
  const initial = iso(local(2026, 3, 1, 14, 30));
  expect(combineDayAndTime('2026-04-09', initial, MIN)).toEqual(local(2026, 3, 9, 14, 30));
  expect(combineDayAndTime('2026-04-09', '', MIN)).toEqual(local(2026, 3, 9, 10));
  // 08:00 on 5 March is before 09:15, so the minimum itself is returned.
  expect(combineDayAndTime('2026-03-05', iso(local(2026, 3, 1, 8)), MIN)).toEqual(MIN);
  expect(combineDayAndTime('', initial, MIN)).toBeNull();
});

test('a month has its own days only, and the next follows also at the end of a year', () => {
  // February 2026 begins on a Sunday and has 28 days, which fill exactly four rows.
  const weeks = getWeeks('2026-02-17');
  expect(weeks).toHaveLength(4);
  expect(weeks[0]![0]).toBe('2026-02-01');
  // August 2026 begins on a Saturday: 6 empty places and 31 days need six rows.
  expect(getWeeks('2026-08-01').at(-1)).toEqual(['2026-08-30', '2026-08-31', null, null, null, null, null]);
  expect(moveMonth('2026-12-31', 1)).toBe('2027-01-01');
  expect(moveMonth('2026-03-31', -1)).toBe('2026-02-01');
  expect(toDayText(local(2026, 2, 5))).toBe('2026-03-05');
});
