/*
 * Checks which addresses the mailbox filter offers and in what order, and how an address is
 * titled.
 */
import { expect, test } from 'vitest';
import type { AliasRecord } from '../types';
import { aliasDisplayName } from './aliasDisplayName';
import { getVisibleAliases } from './visibleAliases';

/**
 * Builds an active, unnamed address that is not the main one; `more` comes last and so overrides
 * these defaults.
 */
const alias = (id: string, addressType: AliasRecord['addressType'], more: Partial<AliasRecord> = {}) =>
  ({
    id,
    name: '',
    address: `${id}@vorlix.example`,
    active: true,
    main: false,
    addressType,
    ...more,
  }) as AliasRecord;

test('the mailbox can be filtered by short addresses, then by the others, never by a hidden one', () => {
  const addresses = [
    alias('main', 'regular-alias', { main: true }),
    alias('sales', 'regular-alias'),
    alias('x', 'short-alias'),
    alias('off', 'regular-alias', { active: false }),
    alias('y', 'short-alias', { active: false }),
    alias('shop.123', 'hidden-alias'),
    alias('z', 'short-alias'),
  ];
  // The main address, the hidden one and the inactive short "y" drop out, but the inactive regular
  // "off" stays. Short ones move to the front, and each group keeps its order from the list.
  expect(getVisibleAliases(addresses).map(({ id }) => id)).toEqual(['x', 'z', 'sales', 'off']);
});

// Spaces around a name are cut, a blank name counts as none, and the main address gets a suffix.
test.each([
  [{ name: ' Sales team ' }, 'Sales team'],
  [{ name: '  ' }, 'sales'],
  [{ main: true }, 'sales (default)'],
])('an address with %j is called %s', (fields, title) =>
  expect(aliasDisplayName(alias('sales', 'regular-alias', fields))).toBe(title),
);
