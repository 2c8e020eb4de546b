/*
 * Checks which schemes openEmailLink hands to the platform, whose opener is replaced by one that
 * records each address.
 */
import { expect, test, vi } from 'vitest';

/** Unlike the browser, the phone tries to open every address that it gets. */
const opened = vi.hoisted((): string[] => []);
// Vitest moves this call above the imports, so `opened` must be created by vi.hoisted to exist in
// time.
vi.mock('@/platform/links', () => ({
  openUrl: async (url: string) => {
    opened.push(url);
    if (url.startsWith('geo:')) throw new Error('No application opens this address');
  },
}));

import { openEmailLink } from './openEmailLink';

test('a link of a message neither runs a script nor opens something on the device', () => {
  for (const url of [
    'javascript:alert(1)',
    ' java\nscript:alert(1)',
    'file:///data/x',
    'CONTENT://x',
    'intent:#Intent;end',
    'data:text/html,x',
  ]) {
    // A URL parser drops the line break and writes schemes in lower case, so the check must follow
    // parsing.
    openEmailLink(url);
  }
  expect(opened).toEqual([]);
  const harmless = ['tel:+4712345', 'sms:1', 'mailto:a@b.example', 'https://a.example/', 'geo:1,2'];
  // The rejection for `geo:` must be caught inside, as nobody awaits it here.
  for (const url of harmless) openEmailLink(url);
  expect(opened).toEqual(harmless);
});
