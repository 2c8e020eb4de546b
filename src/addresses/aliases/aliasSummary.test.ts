/*
 * Checks that the main address takes no slot, that the count stops at the limit, and that a limit
 * of 0 gives 100 percent.
 */
import { expect, test } from 'vitest';
import { countAliasSlots } from './aliasSummary';

test.each([
  ['not loaded yet', 0, 10, false, 0, 0],
  ['the main address takes no slot', 4, 10, false, 3, 30],
  ['full', 11, 10, true, 10, 100],
  ['more than the limit', 15, 10, true, 10, 100],
  ['no slots at all', 1, 0, true, 0, 100],
])('alias slots: %s', (_, counted, limit, isAliasesFull, aliasesCount, aliasesProgress) => {
  expect(countAliasSlots(counted, limit)).toEqual({ isAliasesFull, aliasesCount, aliasesProgress });
});
