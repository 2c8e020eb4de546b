/*
 * Checks the order of the settings list and the way emojis are dealt out to short addresses.
 */
import { expect, test } from 'vitest';
import { createAlias as alias } from '../testing/aliasRecord';
import { getBadges, getOtherAliases } from './aliasOrder';

const short = { addressType: 'short-alias' } as const;

test('receiving addresses come first, short ones before others; main and hidden ones are left out', () => {
  // The ranks are 0 for `a`, 1 for `work` and `news`, 2 for `o` and 3 for `old`. The sort is
  // stable, so `work` stays before `news`.
  const others = getOtherAliases(
    [
      alias('ann'),
      alias('old', { active: false }),
      alias('work'),
      alias('marked', { main: true }),
      alias('o', { ...short, active: false }),
      alias('shop-1', { addressType: 'hidden-alias' }),
      alias('a', short),
      alias('news'),
    ],
    'ann@vorlix.example',
  );
  expect(others.map(({ id }) => id)).toEqual(['a', 'work', 'news', 'o', 'old']);
});

test('the emoji of a short address depends only on its place among short addresses', () => {
  // One more than the seven signs, so the eighth wraps round to the first. The long addresses in
  // between would shift the result if they counted.
  const ids = ['1', '2', '3', '4', '5', '6', '7', '8'];
  const badges = getBadges(ids.flatMap((id) => [alias(id, short), alias(`long${id}`)]));
  expect([...badges]).toHaveLength(8);
  expect(['1', '7', '8'].map((id) => badges.get(id))).toEqual(['👑', '🔥', '👑']);
});
