import { expect, test } from 'vitest';
import { describeFlight, getPlaneAngle, pointAt, writeRouteAhead } from './flightPicture';

test.each([
  [0, 7.99, 18.17],
  [0.5, 92, 1.5],
  [1, 176.01, 18.17],
])('with %f of its way behind it the plane is at %f, %f', (flown, x, y) => {
  const place = pointAt(getPlaneAngle(flown));
  expect(place.x).toBeCloseTo(x, 1);
  expect(place.y).toBeCloseTo(y, 1);
});

test('the line ends at the destination and vanishes before the plane is there', () => {
  expect(writeRouteAhead(0)).toMatch(/^M19\.\S+ 1\S+A220 220 0 0 1 183 21\.2/);
  expect([writeRouteAhead(0.97) === '', writeRouteAhead(0.98) === '']).toEqual([false, true]);
});

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const window = { departure: 100 * HOUR, arrival: 102 * HOUR, approximate: false };

test.each([
  [76 * HOUR, '2h'],
  [76 * HOUR + 30_000, 'in 24h'],
  [100 * HOUR - 10_000, 'in 1m'],
  [100 * HOUR, '2h left'],
  [101 * HOUR - MINUTE, '1h 1m left'],
  [102 * HOUR - 30_000, '1m left'],
  [102 * HOUR, 'Landed'],
])('at %i its picture says "%s"', (now, text) => expect(describeFlight(window, '2h', now)).toBe(text));

test('a flight without times shows its duration', () => expect(describeFlight(null, '2h', 0)).toBe('2h'));
