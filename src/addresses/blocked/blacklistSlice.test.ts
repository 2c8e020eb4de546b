/*
 * Runs lists of actions through the reducer to check where `count` comes from.
 */
import { expect, test } from 'vitest';
import { blacklistActions, blacklistReducer } from './blacklistSlice';

test('blocked senders are counted when they change here, and by the service otherwise', () => {
  const sender = (id: string) => ({ id, address: `${id}@example.com`, name: null, created: '' });
  const { setCount, setData, addSender, removeSender } = blacklistActions;
  const run = (actions: Parameters<typeof blacklistReducer>[1][]) =>
    actions.reduce(blacklistReducer, { data: [], count: 0 });
  // The count of 5 differs from the two senders on purpose, so the results show which of them was
  // used.
  const loaded = [setCount(5), setData([sender('a'), sender('b')])];
  expect(run(loaded).count).toBe(5);
  // Adding a known id changes nothing, not even the count of 5.
  expect(run([...loaded, addSender(sender('a'))])).toEqual(run(loaded));
  expect(run([...loaded, addSender(sender('c'))]).count).toBe(3);
  // An id that isn't in the list still causes a recount, from 5 to 2.
  expect(run([...loaded, removeSender('x')]).count).toBe(2);
});
