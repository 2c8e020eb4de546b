/*
 * Checks the repair of gradient input: bad colours are dropped, a single one is doubled, and a
 * value that is no list becomes transparent.
 */
import { expect, test } from 'vitest';
import { getGradientColors, getGradientLocations } from './gradientStops';

test.each([
  [['red'], ['red', 'red']],
  [
    ['red', '', 'blue'],
    ['red', 'blue'],
  ],
  [
    ['red', undefined, 0x112233ff, 'blue'],
    ['red', 0x112233ff, 'blue'],
  ],
  [[], ['transparent', 'transparent']],
  ['red', ['transparent', 'transparent']],
])('a gradient of %j is drawn from %j', (colors, drawn) => {
  expect(getGradientColors(colors)).toEqual(drawn);
});

// Locations survive only as a full set of finite numbers, one for each colour.
test.each([
  [
    [0, 1],
    [0, 1],
  ],
  [[0, 0.5, 1], undefined],
  [[0, Number.NaN], undefined],
  [undefined, undefined],
])('two colours at %j lie at %j', (locations, drawn) => {
  expect(getGradientLocations(locations, 2)).toEqual(drawn);
});
