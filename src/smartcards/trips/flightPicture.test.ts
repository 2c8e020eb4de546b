/*
 * Checks the plane's place at both ends and the middle of its arc, and where the line ahead of it
 * stops.
 */
import { expect, test } from 'vitest';
import { getPlaneAngle, pointAt, writeRouteAhead } from './flightPicture';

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
  // The plane's angle plus the line's lead reaches the line's end at about 0.975 of the way.
  expect([writeRouteAhead(0.97) === '', writeRouteAhead(0.98) === '']).toEqual([false, true]);
});
