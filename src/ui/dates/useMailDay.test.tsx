import { act } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { mount } from '@/testing/mount';
import { formatMailTime } from './mailTime';
import { useMailDay } from './useMailDay';

function Row() {
  useMailDay();
  return formatMailTime(new Date(2030, 4, 4, 9, 5));
}

afterEach(() => void vi.useRealTimers());

test('at midnight an open list shows dates for yesterday’s mail', () => {
  vi.useFakeTimers({ now: new Date(2030, 4, 4, 23, 59) });
  const { page } = mount(<Row />);
  expect(page.textContent).toBe('09:05');
  act(() => void vi.advanceTimersByTime(60_000));
  expect(page.textContent).toBe('4 May');
});
