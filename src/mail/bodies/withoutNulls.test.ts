/*
 * Checks that null fields and array items are dropped at every depth, and that a value without
 * nulls keeps its identity.
 */
import { expect, test } from 'vitest';
import { withoutNulls } from './withoutNulls';

test('what says nothing is missing, and the rest stays the same', () => {
  const plain = { id: 1, to: [{ name: 'Ann', address: 'ann@example.com' }], seen: false, subject: '' };
  expect(withoutNulls(plain)).toBe(plain);
  const from = { name: null, address: 'bo@example.com' };
  const rows = [plain, { ...plain, from, cc: null, bcc: [null, from], attachments: [] }, null];
  const cleaned = withoutNulls(rows);
  const bo = { address: 'bo@example.com' };
  expect(cleaned).toEqual([plain, { ...plain, from: bo, bcc: [bo], attachments: [] }]);
  // The outer array is rebuilt because of the nulls elsewhere in it, yet the row without any is
  // still the same object.
  expect(cleaned[0]).toBe(plain);
});
