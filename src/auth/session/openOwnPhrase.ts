import { guardAccount } from '@/accounts/accountGuard';
import { openSeedPhrase } from '@/accounts/keys';
import { waitPatiently } from '@/platform/patience';
import type { AppThunk } from '@/store/state';
import { readProfile } from '../readProfile';
import { getPerhapsHeldPhrase } from './newPassword';

/**
 * The seed phrase of the account on screen, which only its password opens; null with any other. Another device may have
 * changed the password unheard: before the answer is no, the profile is read anew.
 */
export const openOwnPhrase =
  (password: string): AppThunk<Promise<string | null>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { phrases } = getState().user;
    if (!phrases) return null;
    const phrase = openSeedPhrase(phrases, password);
    if (phrase !== null) return phrase;
    await waitPatiently(dispatch(readProfile()));
    if (!guard.isCurrent()) return null;
    const { phrases: present } = getState().user;
    const opened = present && present !== phrases ? openSeedPhrase(present, password) : null;
    const perhapsHeld = getPerhapsHeldPhrase();
    return opened ?? (perhapsHeld ? openSeedPhrase(perhapsHeld, password) : null);
  };
