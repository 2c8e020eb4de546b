/*
 * Checks the three ways in which the spinner of `usePullToRefresh` can end. `Screen` exposes the
 * hook's latest result through `shown`, and fake timers move the time.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mount } from '@/testing/mount';
import { usePullToRefresh } from './usePullToRefresh';

const refetch = vi.fn();
const shown = {} as { pull: ReturnType<typeof usePullToRefresh> };

function Screen({ isFetching }: { isFetching: boolean }) {
  shown.pull = usePullToRefresh(isFetching, refetch);
  return null;
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());
const pass = (ms: number) => act(() => void vi.advanceTimersByTime(ms));

// Each case starts 1000 ms after the pull, before the 1500 ms limit for a request to begin. The
// first ends its request at 10,000 ms, still below the maximum of 15,000, so only the request can
// have ended the spinner.
test.each([
  ['with its request', (fetch: (isFetching: boolean) => void) => [fetch(true), pass(9000), fetch(false)]],
  ['if no request begins', () => [pass(1500)]],
  ['if its request hangs', (fetch: (isFetching: boolean) => void) => [fetch(true), pass(15_000)]],
])('the spinner ends %s', (_case, live) => {
  const { render } = mount(<Screen isFetching={false} />);
  act(() => shown.pull.onRefresh());
  pass(1000);
  expect(shown.pull.refreshing).toBe(true);
  live((isFetching) => render(<Screen isFetching={isFetching} />));
  expect(shown.pull.refreshing).toBe(false);
});
