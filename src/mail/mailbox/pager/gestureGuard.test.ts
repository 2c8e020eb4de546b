/*
 * Checks with fake timers how long the tap guard stays set and when the paging lock reports a
 * change. A real guard is joined to a lock whose callback records what it is told, so the recorded
 * list shows changes only, not every update.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createGestureGuard, createPagingLock } from './gestureGuard';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function setUp() {
  const heard: boolean[] = [];
  const guard = createGestureGuard();
  const lock = createPagingLock(guard, (isEnabled) => heard.push(isEnabled));
  return { guard, lock, heard };
}

test('taps count again a moment after the last gesture', () => {
  const { guard } = setUp();
  guard.hold();
  guard.release();
  vi.advanceTimersByTime(100);
  // This cancels the release begun 100 ms earlier, which would otherwise clear the guard 50 ms
  // into the next wait.
  guard.hold();
  vi.advanceTimersByTime(1000);
  expect(guard.isSet()).toBe(true);
  guard.release();
  vi.advanceTimersByTime(150);
  expect(guard.isSet()).toBe(false);
});

test('pages stand still while a row is dragged, and as long as it is open', () => {
  const { lock, heard } = setUp();
  lock.onSwipeGestureActiveChange('a', true);
  lock.onSwipeOpenChange('a', true);
  lock.onSwipeGestureActiveChange('a', false);
  // The drag's own lock ends 80 ms after the release, but the open row still holds the pager.
  vi.advanceTimersByTime(1000);
  expect(heard).toEqual([false]);
  // Reports of a row that is no longer the open one are ignored.
  lock.onSwipeOpenChange('b', true);
  lock.onSwipeOpenChange('a', false);
  expect(heard).toEqual([false]);
  lock.onSwipeOpenChange('b', false);
  expect(heard).toEqual([false, true]);
});

test('other rows on screen unlock the pager, a selection locks it', () => {
  const { lock, heard } = setUp();
  lock.onSwipeOpenChange('a', true);
  // Forgets the open row, so the pager is unlocked without a report that the row closed.
  lock.reset(false);
  lock.reset(true);
  lock.reset(false);
  expect(heard).toEqual([false, true, false, true]);
});
