import { guardAccount } from '@/accounts/accountGuard';
import { letOut } from '@/accounts/wayOut';
import { storage } from '@/platform/storage';
import { askForReview, canAskForReview } from '@/platform/storeReview';

const FIRST_EMAIL_SENT_KEY = 'first_email_sent';
const REVIEW_REQUESTED_KEY = 'review_requested';
const DELAY_MS = 1500;

export function shouldShowReviewPrompt(): boolean {
  return !!storage.getBoolean(FIRST_EMAIL_SENT_KEY) && !storage.getBoolean(REVIEW_REQUESTED_KEY);
}

async function requestInAppReview(): Promise<void> {
  try {
    // Two letters may have been sent before the first one's time was over.
    if (!shouldShowReviewPrompt()) return;
    storage.set(REVIEW_REQUESTED_KEY, true);
    if (await canAskForReview()) await letOut(guardAccount(), askForReview);
  } catch (error) {
    console.warn('[AppReview] Error requesting review:', error);
  }
}

/** Lets the store ask for a rating, once per installation, shortly after the first letter was sent. */
export function requestReviewAfterFirstEmailSent(): void {
  try {
    storage.set(FIRST_EMAIL_SENT_KEY, true);
    if (shouldShowReviewPrompt()) setTimeout(requestInAppReview, DELAY_MS);
  } catch (error) {
    console.warn('[AppReview] Error requesting review:', error);
  }
}
