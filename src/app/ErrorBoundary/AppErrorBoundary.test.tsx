/*
 * Mounts the boundary around a screen that throws while a flag is set, then checks the page shown,
 * the crash reports and the calls of `onReset` over two retries. A separate table feeds odd thrown
 * values straight to `describeCrash`.
 */
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { analytics } from '@/analytics';
import { mount } from '@/testing/mount';
import { Typography } from '@/ui/typography';
import { AppErrorBoundary } from './AppErrorBoundary';
import { describeCrash } from './crashReport';

let isBroken = true;

function Screen() {
  if (isBroken) throw new Error('no such folder');
  return <Typography>Inbox</Typography>;
}

test('offers to try again until the screens can be drawn', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const report = vi.spyOn(analytics, 'logEvent');
  const onReset = vi.fn();
  const { page } = mount(
    <AppErrorBoundary onReset={onReset}>
      <Screen />
    </AppErrorBoundary>,
  );
  const tryAgain = () => act(() => page.querySelector<HTMLElement>('[role="button"]')!.click());

  expect(page.textContent).toContain('Something went wrong');
  expect(page.textContent).not.toContain('no such folder');
  tryAgain();
  expect(page.textContent).toContain('Something went wrong');
  // The first drawing and the failed retry are reported once each, which makes two.
  expect(report).toHaveBeenCalledTimes(2);
  expect(report).toHaveBeenLastCalledWith(
    'app_crash',
    expect.objectContaining({ message: 'no such folder' }),
  );

  isBroken = false;
  tryAgain();
  expect(page.textContent).toBe('Inbox');
  // `onReset` runs before the screens are drawn again, so the failed retry counts too.
  expect(onReset).toHaveBeenCalledTimes(2);
});

test.each([
  ['a bare text', 'at Screen', { message: 'unknown', stack: '', componentStack: 'at Screen' }],
  [undefined, null, { message: 'unknown', stack: '', componentStack: '' }],
  [
    { message: 'm'.repeat(2000), stack: 's'.repeat(2000) },
    'c'.repeat(2000),
    { message: 'm'.repeat(2000), stack: 's'.repeat(1000), componentStack: 'c'.repeat(1000) },
  ],
])('describes any thrown value (%#)', (error, componentStack, description) => {
  // In the last row both stacks are cut from 2000 to 1000 characters, while the message keeps all
  // 2000.
  expect(describeCrash(error, componentStack)).toEqual(description);
});
