/*
 * Runs `describeRow` on a table of cards, each with the part of the row that matters in its case.
 * The import without a name is there for its effect alone, and the expected date, 'Fri, Mar 14',
 * is in English.
 */
import { expect, test } from 'vitest';
import type { SmartCard } from '../types';
import '../testing/englishDevice';
import { describeRow, type RowContent } from './rowContent';

const url = 'https://a.example';

// A key that is listed as `undefined` is compared too: the parcel without a number must have
// nothing to copy. Keys that are left out aren't checked.
test.each<[string, SmartCard, Partial<RowContent> | undefined]>([
  [
    'a parcel with a link alone',
    { kind: 'parcel', trackingNumber: '', url },
    {
      typeLabel: { icon: 'smart-package', text: 'Package' },
      title: 'Track your package',
      copyValue: undefined,
      url,
    },
  ],
  [
    'a parcel that is expected',
    { kind: 'parcel', trackingNumber: 'A1', carrier: 'Post', url, expectedArrival: '2025-03-14' },
    { typeLabel: { icon: 'smart-package', text: 'Package · Post' }, subtitle: 'Arrives by Fri, Mar 14' },
  ],
  [
    'an order without a page',
    { kind: 'order', orderNumber: 'A-77', total: '5 EUR' },
    { title: '#A-77', copyValue: 'A-77', subtitle: '5 EUR', actionLabel: undefined },
  ],
  [
    'an order without a number',
    { kind: 'order', merchant: 'Shoply', url },
    { title: 'Your order', copyValue: undefined, actionLabel: 'View' },
  ],
  ['an order without a number and a merchant has no row', { kind: 'order', url, total: '5 EUR' }, undefined],
  [
    'a request',
    { kind: 'action', intent: 'pay', label: 'Pay now', url, host: 'a.example' },
    { title: 'Pay now', subtitle: 'Opens a.example', actionLabel: 'Open' },
  ],
])('%s', (_case, card, row) => {
  // `toMatchObject` needs an object to compare with, so a card without a row has its own check.
  if (row) expect(describeRow(card)).toMatchObject(row);
  else expect(describeRow(card)).toBeUndefined();
});
