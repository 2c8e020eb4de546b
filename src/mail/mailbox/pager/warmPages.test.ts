/*
 * Checks in which order pages are drawn in advance and which ones make room, with 25 folders
 * against the limit of 20. The helper plays the pager: it opens one page, then picks and touches
 * in turn until nothing is left to pick.
 */
import { expect, test } from 'vitest';
import { pickPageToWarm, touchPages } from './warmPages';

const folders = Array.from({ length: 25 }, (_, index) => `folder-${index}`);

function warmAround(position: number, before: string[]) {
  let warm = touchPages(before, [folders[position]!], folders);
  const warmed: string[] = [];
  // Ends because each picked page joins `warm`, and at 20 pages only the two neighbours still
  // count.
  for (
    let next = pickPageToWarm(warm, folders, position);
    next;
    next = pickPageToWarm(warm, folders, position)
  ) {
    warmed.push(next);
    warm = touchPages(warm, [next], folders);
  }
  return { warm, warmed };
}

test('pages are drawn in advance, nearest first, up to twenty', () => {
  const { warm, warmed } = warmAround(3, []);
  expect(warmed.slice(0, 7)).toEqual([2, 4, 1, 5, 0, 6, 7].map((place) => folders[place]));
  expect(warm).toHaveLength(20);
});

test('when the user goes far away, the neighbours replace the pages used longest ago', () => {
  const before = warmAround(3, []).warm;
  // Opening 23 pushes out folder-3, then 22 and 24 push out 2 and 4: the oldest three of `before`.
  const { warm, warmed } = warmAround(23, before);
  expect(warmed).toEqual(['folder-22', 'folder-24']);
  expect(warm).toHaveLength(20);
  expect(before.slice(0, 3).some((id) => warm.includes(id))).toBe(false);
});

test('the page of a deleted folder is dropped at once', () => {
  const warm = touchPages([], folders.slice(0, 3), folders);
  expect(touchPages(warm, ['folder-2'], folders.slice(1))).toEqual(['folder-1', 'folder-2']);
});
