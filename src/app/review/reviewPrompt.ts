import { guardAccount } from '@/accounts/accountGuard';
import { leaveWhenUnlocked } from '@/accounts/leavingApp';
import { storage } from '@/platform/storage';
import { askForReview, canAskForReview } from '@/platform/storeReview';

const FIRST_EMAIL_SENT_KEY = 'first_email_sent';
const REVIEW_REQUESTED_KEY = 'review_requested';
const LAUNCH_COUNT_KEY = 'app_launch_count';
const DELAY_MS = 1500;

const isFirstEmailSent = (): boolean => storage.getBoolean(FIRST_EMAIL_SENT_KEY) ?? false;

export const hasReviewBeenRequested = (): boolean => storage.getBoolean(REVIEW_REQUESTED_KEY) ?? false;

export const markReviewAsRequested = (): void => storage.set(REVIEW_REQUESTED_KEY, true);

export const shouldShowReviewPrompt = (): boolean => isFirstEmailSent() && !hasReviewBeenRequested();

export const getAppLaunchCount = (): number => storage.getNumber(LAUNCH_COUNT_KEY) ?? 0;

export function incrementAppLaunchCount(): number {
  const count = getAppLaunchCount() + 1;
  storage.set(LAUNCH_COUNT_KEY, count);
  return count;
}

export const getAppReviewStatus = () => ({
  launchCount: getAppLaunchCount(),
  firstEmailSent: isFirstEmailSent(),
  reviewRequested: hasReviewBeenRequested(),
  shouldShowPrompt: shouldShowReviewPrompt(),
});

/** Resets everything as after an installation: the next sent letter asks for a rating again. */
export function resetAppReviewData(): void {
  for (const key of [FIRST_EMAIL_SENT_KEY, REVIEW_REQUESTED_KEY, LAUNCH_COUNT_KEY]) storage.remove(key);
}

/** Asks for a rating once. A failed attempt isn't repeated. */
export async function requestInAppReview(): Promise<void> {
  try {
    markReviewAsRequested();
    if (!(await canAskForReview())) return;
    leaveWhenUnlocked(guardAccount(), askForReview).catch((error) => {
      console.warn('[AppReview] Review flow error:', error);
    });
  } catch (error) {
    console.warn('[AppReview] Error requesting review:', error);
  }
}

/** Lets the app store ask for a rating shortly after the first letter has been sent. Once per installation. */
export async function requestReviewAfterFirstEmailSent(): Promise<void> {
  try {
    storage.set(FIRST_EMAIL_SENT_KEY, true);
    if (!shouldShowReviewPrompt()) return;
    setTimeout(() => {
      // Checked again, because a second letter may have been sent during the delay.
      if (shouldShowReviewPrompt()) void requestInAppReview();
    }, DELAY_MS);
  } catch (error) {
    console.warn('[AppReview] Error requesting review:', error);
  }
}
