/*
 * Checks when the socket is closed and reopened, using a log of numbered sockets. Faked time
 * allows two kinds of absence: one in which timers fire, and one in which only the clock moves on.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SOCKET_CLOSE_DELAY_MS, startSocketLifecycle } from './socketLifecycle';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function start() {
  const log: string[] = [];
  let opened = 0;
  const lifecycle = startSocketLifecycle(() => {
    const name = `socket ${++opened}`;
    log.push(`open ${name}`);
    return () => void log.push(`close ${name}`);
  });
  return { lifecycle, log };
}

test('a short absence keeps the socket, a long one replaces it', () => {
  const { lifecycle, log } = start();
  lifecycle.handleAppState('background');
  vi.advanceTimersByTime(SOCKET_CLOSE_DELAY_MS - 1);
  lifecycle.handleAppState('active');
  // Waiting the full delay after the return shows that the closing timer was cancelled.
  vi.advanceTimersByTime(SOCKET_CLOSE_DELAY_MS);
  expect(log).toEqual(['open socket 1']);

  lifecycle.handleAppState('background');
  vi.advanceTimersByTime(SOCKET_CLOSE_DELAY_MS - 1);
  // A repeated `background` must not restart the delay: 14,999 ms before it and 1 ms after it make
  // up the 15,000.
  lifecycle.handleAppState('background');
  vi.advanceTimersByTime(1);
  expect(log).toEqual(['open socket 1', 'close socket 1']);
  lifecycle.handleAppState('background');
  lifecycle.handleAppState('active');
  expect(log).toEqual(['open socket 1', 'close socket 1', 'open socket 2']);
});

test('where the background stops all timers, a ping or the return replaces the socket', () => {
  const { lifecycle, log } = start();
  const stayAway = (milliseconds: number) => {
    lifecycle.handleAppState('background');
    // Setting the system time moves the clock without firing timers, as on a phone that has
    // suspended them.
    vi.setSystemTime(Date.now() + milliseconds);
  };
  lifecycle.handlePing();
  stayAway(SOCKET_CLOSE_DELAY_MS - 1);
  lifecycle.handlePing();
  expect(log).toEqual(['open socket 1']);
  // The absence still counts from the first `background`, so this one millisecond reaches the
  // limit. The first ping then closes the socket, and the second finds nothing to close.
  stayAway(1);
  lifecycle.handlePing();
  lifecycle.handlePing();
  expect(log).toEqual(['open socket 1', 'close socket 1']);
  lifecycle.handleAppState('active');
  lifecycle.handlePing();
  stayAway(SOCKET_CLOSE_DELAY_MS);
  // No ping came during this absence, so the return itself closes the outdated socket before it
  // opens the next.
  lifecycle.handleAppState('active');
  expect(log.slice(2)).toEqual(['open socket 2', 'close socket 2', 'open socket 3']);
});

test('the end closes the socket once and leaves no timer behind', () => {
  const { lifecycle, log } = start();
  lifecycle.handleAppState('background');
  lifecycle.end();
  vi.runAllTimers();
  expect(log).toEqual(['open socket 1', 'close socket 1']);
});
