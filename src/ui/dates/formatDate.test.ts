/*
 * Pins the texts of the date functions, above all at the borders between their units. These
 * functions read the clock and the device's time zone themselves, so the tests fake the one and
 * set the other to New York. The clock returns to the same noon before each test, and a test that
 * needs another moment sets it first.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import {
  formatLastActivity,
  formatMessageDate,
  formatMobileFullTimestamp,
  formatMobileShortTimestamp,
  formatMobileThreadDate,
  getDaysPeriodText,
  isExpiredEncryptionMessage,
  timeUntil,
} from './formatDate';

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

const deviceZone = process.env.TZ;
beforeAll(() => {
  process.env.TZ = 'America/New_York';
  vi.useFakeTimers();
});
afterAll(() => {
  process.env.TZ = deviceZone;
  vi.useRealTimers();
});

/**
 * Created before beforeAll sets the zone. The offset in the text makes it the same moment anyway.
 */
const NOW = new Date('2025-06-18T12:00:00-04:00');
beforeEach(() => {
  vi.setSystemTime(NOW);
});
/**
 * A negative age gives a time in the future.
 */
const before = (age: number) => NOW.getTime() - age;

// After the age come the short text, the age within the full text, and the last activity. An hour
// and a half shows the difference in rounding: the first two round to 2 hours, the last rounds
// down to 1. At 7 days only the last activity changes to a date.
test.each([
  [-HOUR, 'just now', 'just now', 'Just now'],
  [59 * SECOND, 'just now', 'just now', 'Just now'],
  [MINUTE, '1 min ago', '1 minute ago', '1 minute ago'],
  [HOUR - 1, '59 min ago', '59 minutes ago', '59 minutes ago'],
  [HOUR, '1 hour ago', '1 hour ago', '1 hour ago'],
  [1.5 * HOUR, '2 hours ago', '2 hours ago', '1 hour ago'],
  [23.75 * HOUR, '24 hours ago', '24 hours ago', '23 hours ago'],
  [DAY, 'Jun 17', '1 day ago', '1 day ago'],
  [7 * DAY, 'Jun 11', '7 days ago', 'Jun 11'],
  [29 * DAY, 'May 20', '29 days ago', 'May 20'],
  [365 * DAY, 'Jun 18, 24', undefined, 'Jun 18, 2024'],
])('an age of %i ms', (age, short, details, lastActivity) => {
  expect(formatMobileShortTimestamp(before(age))).toBe(short);
  // A string needs to occur somewhere in the text. Without an expected age the text must end in AM
  // or PM, so no parentheses may follow.
  expect(formatMobileFullTimestamp(before(age))).toMatch(details ? `(${details})` : /[AP]M$/);
  expect(formatLastActivity(before(age))).toBe(lastActivity);
});

test.each([
  ['12h', 'Wed, Jan 15, 2025, 12:05 AM', '12:05 AM'],
  ['24h', 'Wed, Jan 15, 2025, 00:05', '00:05'],
])('five past midnight on the %s clock', (format, full, time) => {
  // 8 PM on the same New York day, so that the compact form and the thread list show a time.
  vi.setSystemTime('2025-01-15T20:00:00-05:00');
  const date = '2025-01-15T05:05:00.000Z';
  expect(formatMessageDate(date, format)).toBe(full);
  expect(formatMessageDate(date, format, undefined, true)).toBe(time);
  expect(formatMobileThreadDate(date, format)).toBe(time);
});

test('the text is written in the given zone, the day is judged on the device', () => {
  // 05:00 in New York is 09:00 UTC and 18:00 in Tokyo.
  const thisMorning = '2025-06-18T05:00:00-04:00';
  expect(formatMobileThreadDate(thisMorning, '24h', 'Asia/Tokyo')).toBe('18:00');
  expect(formatMessageDate(thisMorning, '24h', 'Asia/Tokyo')).toBe('Wed, Jun 18, 2025, 18:00');
});

describe('a week that summer time cuts short', () => {
  // The clocks went forward on Sunday the 9th.
  test.each([
    ['2025-03-08T18:00:00-05:00', 'Mar 8'],
    ['2025-03-09T18:00:00-04:00', 'Sun'],
    ['2025-03-20T18:00:00-04:00', 'Thu'],
    ['2024-12-31T18:00:00-05:00', 'Dec 31, 2024'],
  ])('on Saturday the 15th %s reads %s', (date, text) => {
    // From 18:00 on the 8th to this noon less than seven full days pass, yet seven calendar days
    // lie between them, so the date is expected instead of "Sat". The 20th is still to come; its
    // negative count also gives a weekday.
    vi.setSystemTime('2025-03-15T12:00:00-04:00');
    expect(formatMobileThreadDate(date)).toBe(text);
  });
});

test.each(['', 'soon', null, undefined])('%j is no date', (date) => {
  expect(formatMobileShortTimestamp(date)).toBe('');
  expect(formatMobileFullTimestamp(date)).toBe('');
  expect(formatMessageDate(date)).toBe('');
  expect(formatMobileThreadDate(date)).toBe('');
  expect(formatLastActivity(date)).toBe('');
  // Without a date the time left is counted from 0, which is long past, and is then raised to 0
  // minutes.
  expect(timeUntil(date)).toEqual({ type: 'minute', value: '0 m' });
  expect(isExpiredEncryptionMessage(date)).toBe(false);
});

test('an unknown time zone gives no text, and for lists an error in the log', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const zone = 'Mars/Olympus';
  // The age must be at least a day: for younger dates the short form returns before it uses the
  // zone.
  expect(formatMobileShortTimestamp(before(DAY), zone)).toBe('');
  expect(formatMobileFullTimestamp(before(DAY), '12h', zone)).toBe('');
  // Has to stand before the next two calls, which do write to the log.
  expect(log).not.toHaveBeenCalled();
  expect(formatMessageDate(before(DAY), '12h', zone)).toBe('');
  expect(formatMobileThreadDate(before(DAY), '12h', zone)).toBe('');
  expect(log.mock.calls.map(([text]) => text)).toEqual([
    'Error formatting message date:',
    'Error formatting mobile thread date:',
  ]);
  log.mockRestore();
});

// Units are rounded down, so one millisecond less than a day reads 23 h. A time already past reads
// 0 m.
test.each([
  [25 * HOUR, 'day', '1 d'],
  [DAY - 1, 'hour', '23 h'],
  [HOUR - 1, 'minute', '59 m'],
  [59 * SECOND, 'minute', '0 m'],
  [-DAY, 'minute', '0 m'],
])('%i ms from now', (left, type, value) => {
  expect(timeUntil(before(-left))).toEqual({ type, value });
});

test('a message expires after its last moment', () => {
  // The comparison is strict: at the very moment of expiry the message still counts as valid.
  expect(isExpiredEncryptionMessage(before(0))).toBe(false);
  expect(isExpiredEncryptionMessage(before(1))).toBe(true);
});

test('a count of days', () => {
  expect([getDaysPeriodText(), getDaysPeriodText(0), getDaysPeriodText(2)]).toEqual([
    '1 day',
    '0 days',
    '2 days',
  ]);
});
