/*
 * Checks the list of senders and the names under which they are shown, with plain records and no
 * service.
 */
import { expect, test } from 'vitest';
import type { AliasRecord } from '@/addresses/types';
import { getFromOptions, nameSender } from './fromOptions';

/**
 * The id also forms the address, so `alias('main')` has the address of the profiles below under
 * another id. It is dropped because addresses are compared, not ids.
 */
const alias = (id: string, more: Partial<AliasRecord> = {}): AliasRecord => ({
  id,
  address: `${id}@vorlix.example`,
  name: '',
  note: null,
  main: false,
  active: true,
  addressType: 'regular-alias',
  derivePath: 1,
  subscription: null,
  ...more,
});

test('the main address stands first and once; a sender without a name is shown by the address', () => {
  const profile = { id: 'u', name: '', address: 'main@vorlix.example' };
  expect(getFromOptions(profile, [alias('main'), alias('news', { name: 'News' })])).toEqual([
    { id: 'u', name: 'main@vorlix.example', address: 'main@vorlix.example' },
    { id: 'news', name: 'News', address: 'news@vorlix.example' },
  ]);
  expect(getFromOptions(null, [])).toEqual([]);
});

test('senders with the same name are shown by their addresses', () => {
  const profile = { id: 'u', name: 'Ann', address: 'main@vorlix.example' };
  const options = getFromOptions(profile, [alias('sales', { name: 'Ann' }), alias('news', { name: 'News' })]);
  // "Ann" belongs to two ids, so both show their addresses; "News" is unique and stays.
  const names = options.map((option) => nameSender(option, options));
  expect(names).toEqual(['main@vorlix.example', 'sales@vorlix.example', 'News']);
});
