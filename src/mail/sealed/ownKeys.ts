import { guardAccount } from '@/accounts/accountGuard';
import { canUnlockV2VKeys, decryptV2VMessageForUser, type V2VDecryptionInput } from '@/accounts/v2v';
import { refetchAddresses } from '@/addresses/aliases/refetchAddresses';
import { listKeyOwners } from '@/addresses/known/known';
import type { AppThunk } from '@/store/state';

type SealedMail = Pick<V2VDecryptionInput, 'content' | 'message' | 'secret'>;

/**
 * Opens user-to-user mail with the account's password. Each address has its own key, and another device may have added
 * the address that this message was sealed for. So the addresses are read again before the message counts as
 * unreadable. Returns an empty text when no key opens it, and null when the addresses can't be read: then it is
 * unknown.
 */
export const openWithOwnKeys =
  (mail: SealedMail, password: string): AppThunk<Promise<string | null>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { phrases, data: user } = getState().user;
    const open = () =>
      decryptV2VMessageForUser({ ...mail, aliases: listKeyOwners(getState()), password, phrases, user });

    const tried = getState().alias.data;
    const text = open();
    if (text || !canUnlockV2VKeys(password, phrases)) return text;
    const isRead = await dispatch(refetchAddresses());
    if (!isRead || !guard.isCurrent()) return null;
    return getState().alias.data === tried ? '' : open();
  };
