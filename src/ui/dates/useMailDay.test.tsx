/*
 * Checks that a mounted row draws itself again when the day or the device's time zone changes,
 * though its properties stay the same. Row ignores the value of useMailDay and calls it only to be
 * redrawn. Each test lets a minute pass on the fake clock, inside act so that React has finished
 * before the text is read.
 */
import { act } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { mount } from '@/testing/mount';
import { formatMailTime } from './mailTime';
import { useMailDay } from './useMailDay';
import { writeDate } from './writeDate';

const deviceZone = process.env.TZ;
afterEach(() => {
  process.env.TZ = deviceZone;
  vi.useRealTimers();
});

function Row({ date }: { date: Date }) {
  useMailDay();
  return `${formatMailTime(date)}, ${writeDate('full24h', date)}`;
}

test('at midnight an open list shows dates for yesterday’s mail', () => {
  // One minute before midnight on 4 May, as months count from 0.
  vi.useFakeTimers({ now: new Date(2030, 4, 4, 23, 59) });
  const { page } = mount(<Row date={new Date(2030, 4, 4, 9, 5)} />);
  expect(page.textContent).toMatch(/^09:05,/);
  act(() => void vi.advanceTimersByTime(60_000));
  expect(page.textContent).toMatch(/^4 May,/);
});

test('an open list follows the phone into a time zone that differs only in summer', () => {
  // In January both zones are 7 hours behind UTC, in July Denver only 6. So 06:30 UTC is 00:30 on
  // the 5th in Denver, but 23:30 on the 4th in Phoenix.
  process.env.TZ = 'America/Denver';
  vi.useFakeTimers({ now: new Date('2030-01-15T12:00Z') });
  const { page } = mount(<Row date={new Date('2029-07-05T06:30Z')} />);
  expect(page.textContent).toBe('5 Jul 2029, Thu, Jul 5, 2029, 00:30');
  process.env.TZ = 'America/Phoenix';
  act(() => void vi.advanceTimersByTime(60_000));
  expect(page.textContent).toBe('4 Jul 2029, Wed, Jul 4, 2029, 23:30');
});
