import { afterEach, beforeEach, expect, test, vi } from 'vitest';

/**
 * Hoisted because the `vi.mock` factories run before ordinary constants of this module are set.
 */
const phone = vi.hoisted(() => ({ state: 'active', listeners: new Set<(state: string) => void>() }));
const network = vi.hoisted(() => ({ listeners: new Set<(isOnline: boolean) => void>() }));
vi.mock('@/platform/appState', () => ({
  getAppState: () => phone.state,
  onAppStateChange: (listener: (state: string) => void) => {
    phone.listeners.add(listener);
    return () => phone.listeners.delete(listener);
  },
}));
vi.mock('@/platform/connectivity', () => ({
  onConnectivityChange: (listener: (isOnline: boolean) => void) => {
    network.listeners.add(listener);
    return () => network.listeners.delete(listener);
  },
}));
/**
 * Goes through a copy, because a listener may remove itself from the set while it is called.
 */
const report = (isOnline: boolean) => {
  for (const listener of [...network.listeners]) listener(isOnline);
};

/**
 * The state is set first, so a listener that asks for it gets the new one.
 */
const setAppState = (state: string) => {
  phone.state = state;
  for (const listener of [...phone.listeners]) listener(state);
};

import { createRetries } from './retries';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('a failed request is repeated after longer and longer pauses, and at once when the network returns', () => {
  const askAgain = vi.fn();
  const retries = createRetries(askAgain);
  // Without a `reset` the failures add up: 3000 × 2² gives 12,000 for the third.
  for (const pause of [3000, 6000, 12_000]) {
    askAgain.mockClear();
    retries.schedule();
    // One millisecond short of the pause, then the last one, which pins the exact moment.
    vi.advanceTimersByTime(pause - 1);
    expect(askAgain).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    expect(askAgain).toHaveBeenCalledOnce();
  }

  askAgain.mockClear();
  retries.schedule();
  report(false);
  expect(askAgain).not.toHaveBeenCalled();
  report(true);
  expect(askAgain).toHaveBeenCalledOnce();
  // After `stop` neither the pause nor the network's return asks again.
  report(true);
  vi.runAllTimers();
  expect(askAgain).toHaveBeenCalledOnce();
});

test.each([
  ['after the pause', () => void vi.runAllTimers()],
  ['when the network returns', () => report(true)],
])('in the background nothing is asked %s, but as soon as the application is used again', (_when, happen) => {
  const askAgain = vi.fn();
  createRetries(askAgain).schedule();
  setAppState('background');
  happen();
  expect(askAgain).not.toHaveBeenCalled();
  setAppState('active');
  expect(askAgain).toHaveBeenCalledOnce();
});
