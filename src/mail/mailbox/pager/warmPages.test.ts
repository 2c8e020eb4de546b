import { expect, test } from 'vitest';
import { getWindow, pickPageToWarm, touchPages } from './warmPages';

const folders = Array.from({ length: 25 }, (_, index) => `folder-${index}`);

test.each([
  ['neighbours of the page at rest', [3], [2, 3, 4]],
  ['no place twice', [3, 4], [2, 3, 4, 5]],
  ['no place beyond the ends', [0, 24], [0, 1, 23, 24]],
])('the window holds %s', (_name, centres, places) => {
  expect(getWindow(centres, folders.length)).toEqual(places);
});

test('pages are warmed nearest first, until twenty are', () => {
  const warmed: string[] = [];
  let warm = touchPages([], ['folder-3'], folders);
  for (let next = pickPageToWarm(warm, folders, 3); next; next = pickPageToWarm(warm, folders, 3)) {
    warmed.push(next);
    warm = touchPages(warm, [next], folders);
  }
  expect(warmed.slice(0, 7)).toEqual([2, 4, 1, 5, 0, 6, 7].map((place) => folders[place]));
  expect(warm).toHaveLength(20);
});

test('the page used longest ago cools down first, and a folder that is gone at once', () => {
  const warm = touchPages([], folders.slice(0, 20), folders);
  expect(touchPages(warm, ['folder-0', 'folder-22'], folders)).not.toContain('folder-1');
  expect(touchPages(warm, ['folder-0', 'folder-22'], folders)).toContain('folder-0');
  expect(touchPages(warm, ['folder-2'], folders.slice(1))).not.toContain('folder-0');
});
