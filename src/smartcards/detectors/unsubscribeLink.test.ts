/*
 * Checks which link is chosen when text and address disagree, and that huge broken HTML stays
 * cheap to search.
 */
import { expect, test } from 'vitest';
import { measureWork } from '@/testing/measureWork';
import { findUnsubscribeLink } from './unsubscribeLink';

const link = (href: string, text: string) => `<p><a href="${href}">${text}</a></p>`;

// In the second row the text has 12 + 49 = 61 characters, one too many. In the fourth the long
// text does not matter, because the address speaks.
test.each([
  [link('http://a.example/unsub', 'Unsubscribe'), undefined],
  [link('https://a.example/x', `unsubscribe ${'x'.repeat(49)}`), undefined],
  [link('https://a.example/opt_out', 'here') + link('https://b.example/', 'UNSUBSCRIBE now'), 'b.example'],
  [link('https://a.example/unsub', 'x'.repeat(61)) + link('https://b.example/optout', 'x'), 'a.example'],
  [link('https://a.example/1', 'Отписаться'), 'a.example'],
])('the unsubscribe link of %s leads to %s', (html, host) =>
  expect(findUnsubscribeLink(html)?.host).toBe(host),
);

test.each(['<', '<a href=x>', `<a href="${'/'.repeat(1000)}x">a.`, '<a href=x>a.b</a>'])(
  'is found at once in a message made of %j',
  (piece) => {
    // `repeat` drops the fraction of the count.
    const html = piece.repeat(1_000_000 / piece.length);
    expect(measureWork(() => findUnsubscribeLink(html))).toBeLessThan(1000);
  },
);
