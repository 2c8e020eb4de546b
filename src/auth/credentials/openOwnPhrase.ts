import { guardAccount } from '@/accounts/accountGuard';
import { openSeedPhrase } from '@/accounts/keys';
import { withTimeLimit } from '@/platform/timeLimit';
import type { AppThunk } from '@/store/state';
import { readProfile } from '../readProfile';
import { getPerhapsHeldPhrase } from './newPassword';

/**
 * Opens the seed phrase of the account on screen; null if the password is wrong. Another device may have changed the
 * password, so the profile is loaded again before the answer is null.
 */
export const openOwnPhrase =
  (password: string): AppThunk<Promise<string | null>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { phrases } = getState().user;
    if (!phrases) return null;
    const phrase = openSeedPhrase(phrases, password);
    if (phrase !== null) return phrase;
    await withTimeLimit(dispatch(readProfile()));
    if (!guard.isCurrent()) return null;
    const { phrases: present } = getState().user;
    const opened = present && present !== phrases ? openSeedPhrase(present, password) : null;
    const perhapsHeld = getPerhapsHeldPhrase();
    return opened ?? (perhapsHeld ? openSeedPhrase(perhapsHeld, password) : null);
  };
