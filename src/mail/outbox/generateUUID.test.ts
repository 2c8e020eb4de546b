/*
 * Draws fifty ids and checks that they differ and have the form of a version 4 UUID.
 */
import { expect, test } from 'vitest';
import { generateUUID } from './generateUUID';

test('every attached file gets an id of its own', () => {
  const ids = Array.from({ length: 50 }, generateUUID);
  expect(new Set(ids).size).toBe(50);
  for (const id of ids)
    expect(id).toMatch(/^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/);
});
