/*
 * Tells whether a password typed during a reset is the one that the account already has on this
 * device. It prefers to try the candidate on the sealed phrase and compares with a stored password
 * only if there is none.
 */
import { openSeedPhrase } from '@/accounts/keys';
import type { AuthState } from '@/accounts/types';
import { findResetAccount, type ResetAccountRef } from '../signOut/deviceLogout';

export const SAME_PASSWORD_ERROR = 'The new password must be different from the current one';

/** False for an account that isn't on this device: there is nothing to compare with. */
export function isCurrentResetAccountPassword(
  { accounts, activeUserId, phrases, password }: AuthState,
  ref: ResetAccountRef,
  candidate: string,
): boolean {
  const account = findResetAccount(accounts, ref);
  if (!account?.userId) return false;
  const isActive = account.userId === activeUserId;
  // The top-level `phrases` and `password` belong to the active account, so they stand in only for
  // that one.
  const sealed = account.encryptedSeedPhrase || (isActive && phrases);
  if (sealed) return openSeedPhrase(sealed, candidate.trim()) !== null;
  const stored = account.password || (isActive && password) || '';
  // Without the first test, an empty candidate would equal a missing password.
  return stored !== '' && stored.trim() === candidate.trim();
}
