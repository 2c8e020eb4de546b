/*
 * Checks which URLs count as quick actions and what becomes of an action that nobody has accepted
 * yet.
 */
import { expect, test, vi } from 'vitest';
import { dispatchQuickAction, parseQuickActionUrl, subscribeQuickAction } from '@/navigation/quickActions';

test.each([
  ['vorlixmail://quick-action/compose', 'compose'],
  ['VORLIXMAIL://search/?from=launcher', 'search'],
  ['vorlixmail://quick-action/new', null],
  ['vorlixmail://quick-action/compose/more', null],
  ['vorlixmail://quick-action', null],
  [null, null],
])('%s asks for %s', (url, action) => {
  expect(parseQuickActionUrl(url)).toBe(action);
});

test('an action without a handler waits for the first one that accepts it', () => {
  const busy = vi.fn(() => false);
  const ready = vi.fn(() => true);
  const endings = [subscribeQuickAction(busy)];
  dispatchQuickAction('search');
  // The same function is subscribed twice but called once: the first subscription takes the
  // waiting action, and nothing is left for the second. `busy` isn't asked again.
  endings.push(subscribeQuickAction(ready), subscribeQuickAction(ready));
  expect(busy).toHaveBeenCalledTimes(1);
  expect(ready).toHaveBeenCalledTimes(1);
  for (const end of endings) end();
});
