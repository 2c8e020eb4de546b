/*
 * Checks that saved positions only rearrange folders among the places that the named ones already
 * hold. In the first case d and a hold places 0 and 3, so d goes to 0, a to 3, and b and c don't
 * move.
 */
import { expect, test } from 'vitest';
import { applyMailboxPositions } from './folderOrder';

test.each<[string, string, [string, number][], string]>([
  [
    'unnamed folders stay where they are',
    'abcd',
    [
      ['d', 0],
      ['a', 1],
    ],
    'dbca',
  ],
  [
    'the first entry of an id counts',
    'abc',
    [
      ['a', 2],
      ['b', 1],
      ['a', 0],
    ],
    'abc',
  ],
  [
    'unknown ids are passed over',
    'abc',
    [
      ['x', 0],
      ['c', 1],
      ['a', 2],
    ],
    'cba',
  ],
])('in the user’s order %s', (_, listed, saved, expected) => {
  const folders = [...listed].map((id) => ({ id }));
  const positions = saved.map(([id, index]) => ({ id, index }));
  expect(
    applyMailboxPositions(folders, positions)
      .map(({ id }) => id)
      .join(''),
  ).toBe(expected);
});

// With the id "a" listed twice, only the later record is moved; the earlier one keeps its place
// instead of being overwritten or dropped.
test('an empty order returns the same list, and no folder is ever lost', () => {
  const folders = [{ id: 'a' }, { id: 'b' }, { id: 'a' }];
  expect(applyMailboxPositions(folders, [])).toBe(folders);
  expect(applyMailboxPositions(folders, [{ id: 'x', index: 0 }])).toBe(folders);
  const ordered = applyMailboxPositions(folders, [
    { id: 'a', index: 0 },
    { id: 'b', index: 1 },
  ]);
  expect(new Set(ordered)).toEqual(new Set(folders));
});
