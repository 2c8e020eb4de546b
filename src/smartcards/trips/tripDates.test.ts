/*
 * Checks how trip dates are read and shown, and how a flight's times become a window and a phase.
 * The whole run uses Tokyo as the device's zone, so a result that wrongly depends on that zone
 * differs from the expected one. Loose dates are read against a given day of writing, never
 * against today.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { measureWork } from '@/testing/measureWork';
import '../testing/englishDevice';
import {
  flightPhaseAt,
  flightWindow,
  formatDayMonth,
  formatDuration,
  formatTripClock,
  formatTripDate,
  formatWallClock,
  formatWeekday,
  parseLooseDate,
} from './tripDates';

const deviceZone = process.env.TZ;
// Tokyo is nine hours ahead of UTC all year, which `inTokyo` relies on with its fixed offset.
beforeAll(() => {
  process.env.TZ = 'Asia/Tokyo';
});
afterAll(() => {
  process.env.TZ = deviceZone;
});

test('shows the written time in every time zone', () => {
  // Formatting the written digits in the device's zone instead of UTC would add nine hours and
  // show 7:30 AM on Mar 6.
  const time = '2024-03-05T22:30:00+09:00';
  expect([formatTripDate(time), formatTripClock(time)]).toEqual(['Tue, Mar 5', '10:30 PM']);
  expect(formatWallClock(time)).toBe('Tue, Mar 5, 10:30 PM');
  // A date alone has no clock to show, whereas texts in other forms are returned untouched.
  expect([formatTripDate('2024-03-05'), formatTripClock('2024-03-05')]).toEqual(['Tue, Mar 5', undefined]);
  expect([formatTripDate('5 March'), formatTripClock('10:30'), formatWallClock('5 March')]).toEqual([
    '5 March',
    '10:30',
    '5 March',
  ]);
  expect(formatWallClock()).toBeUndefined();
  // Day 0 is the first of January 1970.
  expect([formatDayMonth(0), formatWeekday(0)]).toEqual(['Jan 1', 'Thursday']);
});

test.each([
  [0, undefined],
  [-5, undefined],
  [59, '59m'],
  [60, '1h'],
  [61, '1h 1m'],
])('%i minutes are %s', (minutes, text) => expect(formatDuration(minutes)).toBe(text));

/**
 * Turns the result back into a date in UTC, the zone in which the days are midnights.
 */
const on = (text: string, writtenAt: string) => {
  const day = parseLooseDate(text, Date.parse(writtenAt));
  return day === undefined ? undefined : new Date(day).toISOString().slice(0, 10);
};

// Only the ranges 1 to 31 and 1 to 12 are checked, so February 31 rolls over to March 2, while a
// month 13 gives nothing. A numeric date that was found but is out of range, such as "45.10.2024",
// isn't replaced by a named one later in the text. An offset doesn't move the written day.
test.each([
  ['2024-02-30', '2024-03-01'],
  ['2024-02-03T23:00-10:00', '2024-02-03'],
  ['12.05.24', '2024-05-12'],
  ['31.02.2024', '2024-03-02'],
  ['05.13.2024', undefined],
  ['45.10.2024, 5 March', undefined],
  ['2025/03/05', '2025-03-05'],
  ['2025. 3. 5', '2025-03-05'],
  ['2025年3月5日', '2025-03-05'],
  ['2025년 3월 5일', '2025-03-05'],
  ['5-3-2025', '2025-03-05'],
  ['05MAR25', '2025-03-05'],
  ['Wednesday 5th of March 2025', '2025-03-05'],
  ['5 مارس 2025', '2025-03-05'],
  ['5 במרץ 2025', '2025-03-05'],
  ['5 March 2025', '2025-03-05'],
  ['5. März 2025', '2025-03-05'],
  ['Mar. 5, 2025', '2025-03-05'],
  ['марта 5, 2025', '2025-03-05'],
  ['5 EKİM 2025', '2025-10-05'],
  ['5 października 2025', '2025-10-05'],
  ['5 août 2025', '2025-08-05'],
  ['5 травня 2025', '2025-05-05'],
  ['March 2024', undefined],
  ['2024 March', '2024-03-24'],
  ['Flight 12 Passengers on 5 March', undefined],
  ['', undefined],
])('"%s" is %s', (text, day) => expect(on(text, '2025-01-01')).toBe(day));

// September 11 lies 100 days before the writing and keeps its year. June 3 lies 200 days back,
// past the limit of 180, and moves to the next year. Dates ahead aren't moved, however far off
// they are.
test.each([
  ['11 September', '2024-12-20', '2024-09-11'],
  ['3 June', '2024-12-20', '2025-06-03'],
  ['1 December', '2025-01-02', '2025-12-01'],
])('"%s", written on %s, is %s', (text, writtenAt, day) => expect(on(text, writtenAt)).toBe(day));

const inTokyo = (time: string) => Date.parse(`${time}+09:00`);

// Two times with zones are compared as instants, and the duration can't rescue equal ones. Without
// zones the clocks are placed on the departure's day: 01:05 after 23:10 moves to the next day, and
// an arrival dated a week later keeps only its clock. "03/05/2025" gives no day beside "9:15 AM",
// but beside "09:15" it is May 3. An unreadable departure, or neither arrival nor duration, gives
// null.
test.each([
  ['2025-03-14T10:00Z', '2025-03-14T12:30+01:00', {}, ['2025-03-14T19:00', '2025-03-14T20:30', false]],
  ['2025-03-14T10:00', '2025-03-14T12:30+01:00', {}, ['2025-03-14T10:00', '2025-03-14T12:30', true]],
  ['2025-03-14T10:00Z', '2025-03-14T10:00Z', { durationMinutes: 90 }, null],
  ['2025-03-14T11:30', '2025-03-15T19:05', {}, ['2025-03-14T11:30', '2025-03-15T19:05', true]],
  ['2025-03-14T20:00', '2025-03-21T23:00', {}, ['2025-03-14T20:00', '2025-03-14T23:00', true]],
  ['23:10', '01:05', { dateText: '14 Mar' }, ['2025-03-14T23:10', '2025-03-15T01:05', true]],
  ['12:15 a.m.', '9:05 p.m.', { dateText: '14 Mar' }, ['2025-03-14T00:15', '2025-03-14T21:05', true]],
  [
    '12:15 PM',
    '',
    { dateText: '14 Mar', durationMinutes: 60 },
    ['2025-03-14T12:15', '2025-03-14T13:15', true],
  ],
  ['9:15 AM', '10:05 AM', { dateText: '03/14/2025' }, ['2025-03-14T09:15', '2025-03-14T10:05', true]],
  ['9:15 AM', '10:05 AM', { dateText: '03/05/2025' }, null],
  ['09:15', '10:05', { dateText: '03/05/2025' }, ['2025-05-03T09:15', '2025-05-03T10:05', true]],
  ['25:00', '10:00', { dateText: '14 Mar' }, null],
  ['10:00', '', { dateText: '14 Mar' }, null],
  ['10:00', '12:00', {}, null],
])('a flight from %s to %s', (departureTime, arrivalTime, more, expected) => {
  const card = { kind: 'flight', departureTime, arrivalTime, ...more } as const;
  // For an expected null the names stay undefined, and `expected &&` below passes the null on
  // before they are used.
  const [departure, arrival, approximate] = expected ?? [];
  expect(flightWindow(card, Date.parse('2025-02-01'))).toEqual(
    expected && { departure: inTokyo(`${departure}`), arrival: inTokyo(`${arrival}`), approximate },
  );
});

test('tells the phase of a flight and how much of it is flown', () => {
  const window = { departure: 100, arrival: 200, approximate: false };
  // Each boundary belongs to the later phase: at 100 the flight is in the air, at 200 it has
  // landed.
  expect([99, 100, 150, 200].map((now) => flightPhaseAt(window, now))).toEqual([
    { phase: 'scheduled', progress: 0 },
    { phase: 'in-air', progress: 0 },
    { phase: 'in-air', progress: 0.5 },
    { phase: 'landed', progress: 1 },
  ]);
  expect(flightPhaseAt(null, 150).phase).toBe('scheduled');
});

// The repeated pieces resemble what the date patterns look for. A pattern that tried again from
// every position and ran far each time would need quadratic time on such a text.
test.each(['a', '1', ' ', '1 a', 'abc ', '1.'])('stays fast with a long text of %j', (piece) =>
  expect(measureWork(() => parseLooseDate(`1 ${piece.repeat(200_000)}`))).toBeLessThan(1000),
);
