/*
 * Turns a typed password into the extended public key and keeps both in the store. If the key is
 * missing, it decrypts the seed phrase and restores the key from it; if the key is there, that
 * part is skipped. Failures are sorted into those that another password can solve and those that
 * it can't.
 */
import { guardAccount } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { openSeedPhrase } from '@/accounts/keys';
import { logSeedDecryptFailure } from '@/accounts/seedProbe';
import type { AppThunk } from '@/store/state';
import { restoreXpub } from './aliasKey';
import type { XpubUnlock } from './creationHosts';

type UnlockOutcome =
  | { kind: 'unlocked' }
  /** The user has to type the password again. */
  | { kind: 'wrong-password'; text: string }
  | { kind: 'failed'; text: string }
  /** Another account has become active: show nothing. */
  | { kind: 'left' };

/**
 * Derives the extended public key, from which addresses are made, on a device that has only the encrypted seed phrase.
 */
export const unlockAccountXpub =
  (
    { context, failureText, keepsEveryPassword }: XpubUnlock,
    password: string,
  ): AppThunk<Promise<UnlockOutcome>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { xpub, phrases } = getState().user;
    const attempt = { phrases, password, xpub };
    if (!xpub) {
      if (!phrases) return { kind: 'failed', text: 'Phrase data is missing' };
      const phrase = openSeedPhrase(phrases, password);
      if (phrase === null) {
        // The reason decides what the user can do: a failed derivation or malformed phrase data
        // would fail with any password, so only the remaining case asks for another one.
        const { reason } = logSeedDecryptFailure(context, attempt);
        if (reason === 'derive-failed') return { kind: 'failed', text: 'Failed to derive key' };
        if (reason === 'malformed-phrases') return { kind: 'failed', text: failureText };
        dispatch(userActions.clearPassword());
        return {
          kind: 'wrong-password',
          text: 'Failed to decrypt with this password. Enter your account password again.',
        };
      }
      try {
        await dispatch(restoreXpub(phrase));
      } catch (error) {
        logSeedDecryptFailure(context, { ...attempt, error });
        return guard.isCurrent() ? { kind: 'failed', text: failureText } : { kind: 'left' };
      }
      // The derivation took time. Without this check, the password would be stored for whichever
      // account is active now.
      if (!guard.isCurrent()) return { kind: 'left' };
    }
    // `xpub` is the value from before the derivation, so `!xpub` means that this password has just
    // decrypted the phrase.
    if (!xpub || keepsEveryPassword) dispatch(userActions.setPassword(password));
    return { kind: 'unlocked' };
  };
