import type { AccountGuard } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { deriveKey, encryptAES256CBC, generateWallet, hashSHA256 } from '@/accounts/keys';
import { getRecoverySigningValue, type RecoveryIdentity } from '@/accounts/loginIdentity';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { readProfile } from '../readProfile';
import type { RecoveryRequest } from '../types';
import type { WalletCredentials } from './walletCredentials';

/** Null when the platform cannot derive a key. `newPassword` is taken as the account gets it. */
export function buildRecoveryRequest(
  identity: RecoveryIdentity,
  phrase: string,
  newPassword: string,
): RecoveryRequest | null {
  const key = deriveKey(newPassword);
  if (key === undefined) return null;
  return signRecovery(identity, phrase, {
    hashedPassword: hashSHA256(newPassword),
    encryptedSeedPhrase: encryptAES256CBC(phrase, key),
  });
}

/** The phrase's key proves that whoever sends this may change the password. */
export function signRecovery(
  identity: RecoveryIdentity,
  phrase: string,
  { hashedPassword, encryptedSeedPhrase }: Pick<WalletCredentials, 'hashedPassword' | 'encryptedSeedPhrase'>,
): RecoveryRequest {
  const statement = getRecoverySigningValue(identity) + hashedPassword + encryptedSeedPhrase;
  const signature = generateWallet(phrase).signMessage(statement);
  return { ...identity, newPassword: hashedPassword, encryptedSeedPhrase, signature };
}

/**
 * After a failure: whether the service has taken the request all the same. The profile tells under which password the phrase
 * now lies there.
 */
export const wasPasswordTaken =
  (
    guard: AccountGuard,
    { encryptedSeedPhrase }: RecoveryRequest,
    error: Partial<ApiError>,
  ): AppThunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    if (!isOutage(error) || !guard.isCurrent()) return false;
    await dispatch(readProfile());
    return getState().user.data?.encryptedSeedPhrase === encryptedSeedPhrase;
  };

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
