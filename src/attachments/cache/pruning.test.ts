/*
 * Runs `chooseSurplus` against a fixed time with small lists and compares the indexes of the
 * dropped entries.
 */
import { expect, test } from 'vitest';
import { chooseSurplus } from './pruning';

const MIB = 1024 ** 2;
const WEEK_MS = 7 * 86_400_000;
const NOW = 2_000_000_000_000;

// Each entry is its size in MiB and its age in milliseconds. The limit is 200 MiB: in the first
// row 150 fits, 60 makes 210, and 10 goes too because the total stays above the limit.
test.each([
  [
    'behind the first that is too much, also what would still fit',
    [
      [150, 1],
      [60, 2],
      [10, 3],
    ],
    [1, 2],
  ],
  [
    'nothing that just fits',
    [
      [100, 1],
      [100, 2],
    ],
    [],
  ],
  [
    'what was last used over a week ago',
    [
      [1, WEEK_MS],
      [1, WEEK_MS + 1],
    ],
    [1],
  ],
  [
    'no room for what is too old anyway',
    [
      [150, WEEK_MS + 1],
      [150, 1],
    ],
    [0],
  ],
  ['a folder that holds nothing', [[0, NOW]], [0]],
  [
    'the oldest, regardless of their order',
    [
      [60, 2],
      [150, 1],
    ],
    [0],
  ],
])('a prune drops %s', (_, entries, dropped) => {
  const listed = entries.map(([mebibytes, age], index) => ({
    name: String(index),
    path: `/${index}`,
    size: mebibytes! * MIB,
    usedAt: NOW - age!,
  }));
  // The result is ordered from newest to oldest, and so are the expected indexes.
  expect(chooseSurplus(listed, NOW).map(({ name }) => Number(name))).toEqual(dropped);
});
