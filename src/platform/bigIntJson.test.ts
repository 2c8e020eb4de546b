/*
 * Checks that a big integer reaches JSON as a text of all its digits.
 */
import { expect, test } from 'vitest';
import { writeBigIntsAsText } from './bigIntJson';

test('a big integer keeps every digit in JSON', () => {
  writeBigIntsAsText();
  expect(JSON.stringify({ index: 2n ** 70n })).toBe('{"index":"1180591620717411303424"}');
});
