import { guardAccount } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { deriveKey, encryptAES256CBC, generateWallet, hashSHA256 } from '@/accounts/keys';
import {
  getRecoverySigningValue,
  RECOVERY_API_ERRORS,
  type RecoveryIdentity,
  resolveProfileRecoveryIdentity,
  resolveRecoveryIdentity,
} from '@/accounts/loginIdentity';
import { describeIdentityError } from '@/api/identity/failures';
import { isOutage, OUTAGE_TEXT } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { AppThunk, StoreAccess, StoreState } from '@/store/state';
import { authApi } from '../authApi';
import type { RecoveryRequest } from '../types';

const FAILED = 'Failed to recover account. Please try again.';

export interface PhraseRecovery {
  /** The account's user name or address; its profile, once loaded, knows better. */
  username: string;
  /** Valid, without white space around it. */
  phrase: string;
  newPassword: string;
}

export type RecoveryOutcome =
  | { kind: 'recovered' }
  /** The phrase is that of another account. */
  | { kind: 'wrong-phrase' }
  | { kind: 'failed'; text: string };

/** Null when the platform cannot derive a key. `newPassword` is taken as the account gets it. */
function buildRecoveryRequest(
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

function resolveIdentity({ user }: StoreState, username: string): RecoveryIdentity | null {
  if (user.data?.address) return resolveProfileRecoveryIdentity(user.data);
  return username.trim() === '' ? null : resolveRecoveryIdentity(username);
}

interface NewKeys {
  password: string;
  encryptedSeedPhrase: string;
  accessToken?: string;
}

/** For an account that is no longer on screen; one that has left the device is left alone. */
function renewOtherAccount({ dispatch, getState }: StoreAccess, userId: string | null, keys: NewKeys): void {
  if (userId === null) return;
  const { accounts, activeUserId } = getState().user;
  const renewed = accounts.map((account) => (account.userId === userId ? { ...account, ...keys } : account));
  dispatch(userActions.hydrateAccountsRegistry({ accounts: renewed, activeUserId }));
}

/** Gives the signed-in account a new password, on the strength of its seed phrase. */
export const recoverWithPhrase =
  ({ username, phrase, newPassword }: PhraseRecovery): AppThunk<Promise<RecoveryOutcome>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { activeUserId } = getState().user;
    const password = newPassword.trim();
    const identity = resolveIdentity(getState(), username);
    const request = identity && buildRecoveryRequest(identity, phrase, password);
    if (!request) return { kind: 'failed', text: FAILED };

    const { data, error } = await dispatch(
      authApi.endpoints.recoverPassword.initiate(request, { track: false }),
    );
    if (error) return readFailure(error as Partial<ApiError>);

    const { encryptedSeedPhrase } = request;
    const accessToken = data?.accessToken;
    if (guard.isCurrent()) {
      if (accessToken) dispatch(userActions.setToken(accessToken));
      dispatch(userActions.setPhrases(encryptedSeedPhrase));
      dispatch(userActions.setPassword(password));
    } else {
      const keys = { password, encryptedSeedPhrase, ...(accessToken && { accessToken }) };
      renewOtherAccount({ dispatch, getState }, activeUserId, keys);
    }
    return { kind: 'recovered' };
  };

function readFailure(error: Partial<ApiError>): RecoveryOutcome {
  if (error.data?.error === RECOVERY_API_ERRORS.invalidSignature) return { kind: 'wrong-phrase' };
  return { kind: 'failed', text: describeIdentityError(error) ?? (isOutage(error) ? OUTAGE_TEXT : FAILED) };
}
