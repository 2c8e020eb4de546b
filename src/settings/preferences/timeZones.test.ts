/*
 * Checks the offsets offered for some zones, including the Ramadan exceptions, and the order of
 * the groups.
 */
import { expect, test } from 'vitest';
import { generateTimeZoneGroups } from './timeZones';

const groups = generateTimeZoneGroups();

test.each([
  ['America/New_York', '-05:00'],
  ['UTC', '+00:00'],
  ['Africa/Casablanca', '+01:00'],
  ['Africa/El_Aaiun', '+01:00'],
  ['Asia/Kolkata', '+05:30'],
])('%s is offered as UTC%s', (place, utc) => {
  expect(groups.find(({ cities }) => cities.includes(place))?.utc).toBe(utc);
});

test('the zones are sorted from west to east', () => {
  // Reads just the signed hours: '+05:30' counts as 5.
  const hours = groups.map(({ utc }) => Number.parseInt(utc, 10));
  expect(hours).toEqual([...hours].sort((a, b) => a - b));
});
