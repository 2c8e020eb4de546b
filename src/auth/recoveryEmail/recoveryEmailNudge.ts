import type { AuthState } from '@/accounts/types';
import { openKeyValueStore } from '@/platform/keyValueStore';

const NUDGE_STORE = 'recovery-email-nudge';
const getKey = (userId: string) => `dismissed:${userId}`;

export function isRecoveryEmailNudgeDismissed(userId: string): boolean {
  try {
    return openKeyValueStore(NUDGE_STORE).getBoolean(getKey(userId)) === true;
  } catch {
    return false;
  }
}

/** Hides the reminder for good, also after a logout and a new sign-in. */
export function dismissRecoveryEmailNudge(userId: string): void {
  try {
    openKeyValueStore(NUDGE_STORE).set(getKey(userId), true);
  } catch (error) {
    console.warn('[Profile] The dismissal could not be stored:', error);
  }
}

/** Remind the user only if the profile is loaded and says that there is no verified recovery address. */
export function shouldNudgeForRecoveryEmail({
  activeUserId,
  data,
}: Pick<AuthState, 'activeUserId' | 'data'>): boolean {
  const status = data?.recoveryEmailStatus;
  return !!activeUserId && !!status && status !== 'verified' && !isRecoveryEmailNudgeDismissed(activeUserId);
}
