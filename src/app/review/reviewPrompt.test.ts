/*
 * Checks when the store is asked for a rating and that one attempt uses up the chance. The store
 * is mocked and time is faked, while the flags go through the real storage module.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { getAppReviewStatus, requestReviewAfterFirstEmailSent, resetAppReviewData } from './reviewPrompt';

/**
 * `vi.mock` is moved above the imports, so the object that its factory returns must be hoisted
 * too.
 */
const store = vi.hoisted(() => ({ canAskForReview: vi.fn(), askForReview: vi.fn() }));
vi.mock('@/platform/storeReview', () => store);

beforeEach(() => {
  vi.useFakeTimers();
  vi.resetAllMocks();
  resetAppReviewData();
  // Vitest runs the returned function after each test.
  return () => vi.useRealTimers();
});

test('the store asks once, after the first letter, and anew after a reset', async () => {
  store.canAskForReview.mockResolvedValue(true);
  store.askForReview.mockResolvedValue(undefined);
  requestReviewAfterFirstEmailSent();
  // Both calls start a timer, since nothing is marked yet. The first timer marks the request, and
  // the second then finds it marked.
  requestReviewAfterFirstEmailSent();
  await vi.advanceTimersByTimeAsync(1499);
  expect(store.askForReview).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(store.askForReview).toHaveBeenCalledTimes(1);

  requestReviewAfterFirstEmailSent();
  await vi.advanceTimersByTimeAsync(1500);
  expect(store.askForReview).toHaveBeenCalledTimes(1);

  resetAppReviewData();
  requestReviewAfterFirstEmailSent();
  await vi.advanceTimersByTimeAsync(1500);
  expect(store.askForReview).toHaveBeenCalledTimes(2);
});

test.each([
  ['has no reviews', () => store.canAskForReview.mockResolvedValue(false), 0],
  ['cannot be asked', () => store.canAskForReview.mockRejectedValue(new Error('no store')), 1],
])('a device whose store %s is left alone from then on', async (_, prepare, warnings) => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  prepare();
  requestReviewAfterFirstEmailSent();
  await vi.advanceTimersByTimeAsync(1500);
  // The request is marked before the store is queried, so both a refusal and an error leave
  // `reviewRequested` set.
  expect(getAppReviewStatus()).toEqual({
    launchCount: 0,
    firstEmailSent: true,
    reviewRequested: true,
    shouldShowPrompt: false,
  });
  expect(store.askForReview).not.toHaveBeenCalled();
  expect(warn).toHaveBeenCalledTimes(warnings);
});
