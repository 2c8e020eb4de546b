/*
 * Makes the platform's calls reject, first at the start and then while sending, and expects a
 * logged error each time instead of an exception.
 */
import { expect, test, vi } from 'vitest';
import { analytics } from '.';

/**
 * Vitest moves `vi.mock` above the imports, so what its factory returns must be hoisted too.
 */
const outside = vi.hoisted(() => ({ setAnalyticsEnabled: vi.fn(), logAnalyticsEvent: vi.fn() }));
vi.mock('@/platform/analytics', () => outside);

test('when analytics fails, events are dropped and the application goes on', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  outside.setAnalyticsEnabled.mockRejectedValueOnce(new Error('no service'));
  await analytics.init();
  analytics.logAppOpen();
  expect(outside.logAnalyticsEvent).not.toHaveBeenCalled();

  await analytics.init();
  outside.logAnalyticsEvent.mockRejectedValueOnce(new Error('no network'));
  analytics.logAppOpen();
  // `logAppOpen` isn't awaited, so its failure is logged a little later.
  await expect.poll(() => log).toHaveBeenCalledTimes(2);
  expect(log.mock.calls.map(([text]) => text)).toEqual([
    '📊 Firebase Analytics init error',
    '📊 Firebase logEvent error',
  ]);
});
