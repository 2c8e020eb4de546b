/*
 * Checks the alpha byte of each stop, and that the top band is the bottom one reversed.
 */
import { expect, test } from 'vitest';
import { getFadeStops } from './fadeStops';

test('a band turns opaque towards its edge', () => {
  // Step 1 gives 0.1 * 0.1 * 2.8 = 0.028, and 0.028 * 255 rounds to 7, hence '07'.
  const alphas = ['00', '07', '1b', '37', '5a', '80', 'a5', 'c8', 'e4', 'f8', 'ff'];
  const colors = (edge: 'top' | 'bottom') => getFadeStops('#FFFFFF', edge).map(({ color }) => color);
  expect(colors('bottom')).toEqual(alphas.map((alpha) => `#FFFFFF${alpha}`));
  expect(colors('top')).toEqual(alphas.toReversed().map((alpha) => `#FFFFFF${alpha}`));
});
