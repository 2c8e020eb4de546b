/*
 * Checks that `useNoWayBack` holds "Back" during a request, releases it after 15 seconds, and
 * holds it again for the next one.
 */
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { mount } from '@/testing/mount';
import { useNoWayBack } from './useOwnBack';

let isHeld = false;

function Page({ isMaking }: { isMaking: boolean }) {
  isHeld = useNoWayBack(isMaking) !== undefined;
  return null;
}

test('"Back" works again after the time limit of a request', () => {
  vi.useFakeTimers();
  const { render } = mount(<Page isMaking />);
  expect(isHeld).toBe(true);
  act(() => vi.advanceTimersByTime(15_000));
  expect(isHeld).toBe(false);
  // Ending the first request clears the overdue mark, without which the second would start
  // released.
  render(<Page isMaking={false} />);
  render(<Page isMaking />);
  expect(isHeld).toBe(true);
  vi.useRealTimers();
});
