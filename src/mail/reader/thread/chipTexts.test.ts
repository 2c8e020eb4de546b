/*
 * Checks that the arrived part shows only during a download with known progress and a size above
 * zero: 0.5 of 2,000,000 bytes reads 977 KB.
 */
import { expect, test } from 'vitest';
import { getSizeText } from './chipTexts';

test.each([
  [2_000_000, { state: 'downloading', progress: 0.5 }, '977 KB / 1.9 MB'],
  [2_000_000, { state: 'downloading', progress: 0 }, '1 B / 1.9 MB'],
  [2_000_000, { state: 'downloading', progress: null }, '1.9 MB'],
  [0, { state: 'downloading', progress: 0.5 }, ''],
  [2_000_000, { state: 'ready' }, '1.9 MB'],
] as const)('a file of %i bytes that is %o reads "%s"', (size, status, text) => {
  expect(getSizeText(size, status)).toBe(text);
});
