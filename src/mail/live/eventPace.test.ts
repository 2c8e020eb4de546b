/*
 * Sends the events a to f through one pace on a fake clock and checks after each step what has
 * been applied.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createEventPace } from './eventPace';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('the first event of a burst is applied at once, the others together and in order', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const applied: string[] = [];
  const pace = createEventPace();
  const receive = (name: string) => pace.receive(() => void applied.push(name));
  receive('a');
  receive('b');
  pace.receive(() => {
    throw new Error('damaged');
  });
  receive('c');
  expect(applied).toEqual(['a']);
  vi.advanceTimersByTime(100);
  expect(applied).toEqual(['a', 'b', 'c']);
  expect(log).toHaveBeenCalledOnce();
  receive('d');
  expect(applied).toHaveLength(3);
  // At 200 ms `d` is applied; at 300 ms nothing waits, which clears the timer, so `e` counts as a
  // first event again and is applied at once.
  vi.advanceTimersByTime(200);
  receive('e');
  expect(applied).toEqual(['a', 'b', 'c', 'd', 'e']);
  receive('f');
  pace.cancel();
  vi.runAllTimers();
  expect(applied).toHaveLength(5);
  log.mockRestore();
});
