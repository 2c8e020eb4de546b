/*
 * Runs the nonce search with real SHA-256 hashes and checks its result, its refusals and its two
 * ways of stopping early. The bit count that the search relies on is also tested by itself.
 */
import { expect, test } from 'vitest';
import { sha256 } from '@/platform/sha256';
import { leadingZeroBits, solvePow } from './proofOfWork';

test('finds a nonce of the required difficulty without blocking other work', async () => {
  let turns = 0;
  const ticking = setInterval(() => {
    turns += 1;
  }, 1);
  // Zero bits are counted whole, so a difficulty of 15.5 is first met by 16.
  const nonce = await solvePow({ alg: 'sha256', seed: 'seed', difficulty: 15.5 });
  clearInterval(ticking);
  expect(leadingZeroBits(sha256(`seed:${nonce}`))).toBeGreaterThanOrEqual(16);
  // The interval can tick only while solvePow gives up its turn between slices.
  expect(turns).toBeGreaterThan(1);
});

test.each([
  [{ alg: 'SHA256', seed: '', difficulty: 0 }, 'unsupported'],
  [{ alg: 'sha256', seed: '', difficulty: 4 }, 'malformed'],
  [{ alg: 'sha256', seed: 's', difficulty: 0 }, 'malformed'],
  [{ alg: 'sha256', seed: 's', difficulty: '4' }, 'malformed'],
])('refuses %j as %s', async (params, reason) => {
  await expect(solvePow(params)).rejects.toMatchObject({ reason });
});

test('stops when it takes too long or is aborted', async () => {
  // A hash with 200 leading zero bits is out of reach, so only the time limit or the signal can
  // end this search.
  const hard = { alg: 'sha256', seed: 's', difficulty: 200 };
  await expect(solvePow(hard, { timeoutMs: 20 })).rejects.toMatchObject({ reason: 'timeout' });
  await expect(solvePow(hard, { signal: AbortSignal.abort() })).rejects.toMatchObject({ reason: 'aborted' });
});

test.each([
  [[0, 0, 0, 0, 0, 0, 0x80], 48],
  [[0, 1], 15],
  [new Array(32).fill(0), 256],
])('counts the leading zero bits of %j', (bytes, expected) => {
  expect(leadingZeroBits(Uint8Array.from(bytes))).toBe(expected);
});
