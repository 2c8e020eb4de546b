import type { AccountGuard } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { deriveKey, encryptAES256CBC, generateWallet, hashSHA256 } from '@/accounts/keys';
import { getRecoverySigningValue, type RecoveryIdentity } from '@/accounts/loginIdentity';
import type { AppThunk } from '@/store/state';
import type { RecoveryRequest } from '../types';

/** Null when the platform cannot derive a key. `newPassword` is taken as the account gets it. */
export function buildRecoveryRequest(
  identity: RecoveryIdentity,
  phrase: string,
  newPassword: string,
): RecoveryRequest | null {
  const key = deriveKey(newPassword);
  if (key === undefined) return null;
  const encryptedSeedPhrase = encryptAES256CBC(phrase, key);
  const passwordHash = hashSHA256(newPassword);
  const statement = getRecoverySigningValue(identity) + passwordHash + encryptedSeedPhrase;
  const signature = generateWallet(phrase).signMessage(statement);
  return { ...identity, newPassword: passwordHash, encryptedSeedPhrase, signature };
}

interface NewKeys {
  password: string;
  encryptedSeedPhrase: string;
  accessToken?: string;
}

/**
 * Keeps what the service has accepted with the account that it is for, also when another one is on screen by now. An
 * account that has left the device is left alone.
 */
export const keepNewPassword =
  (guard: AccountGuard, userId: string | null, keys: NewKeys): AppThunk<void> =>
  (dispatch, getState) => {
    const { password, encryptedSeedPhrase, accessToken } = keys;
    if (guard.isCurrent()) {
      if (accessToken) dispatch(userActions.setToken(accessToken));
      dispatch(userActions.setPhrases(encryptedSeedPhrase));
      dispatch(userActions.setPassword(password));
      return;
    }
    if (userId === null) return;
    const { accounts, activeUserId } = getState().user;
    const renewed = { password, encryptedSeedPhrase, ...(accessToken && { accessToken }) };
    dispatch(
      userActions.hydrateAccountsRegistry({
        accounts: accounts.map((account) =>
          account.userId === userId ? { ...account, ...renewed } : account,
        ),
        activeUserId,
      }),
    );
  };
