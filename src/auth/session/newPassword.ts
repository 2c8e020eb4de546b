import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { deriveKey, encryptAES256CBC, generateWallet, hashSHA256 } from '@/accounts/keys';
import { getRecoverySigningValue, type RecoveryIdentity } from '@/accounts/loginIdentity';
import { type ChangeEnd, carryOut, notSent, waitForEnd } from '@/api/changes';
import type { AppThunk } from '@/store/state';
import { askProfile } from '../readProfile';
import type { RecoveryRequest } from '../types';
import type { WalletCredentials } from './walletCredentials';

/** Whoever signs or seals something with the password waits until it is known which one holds. */
export const PASSWORD = 'password';

export const PASSWORD_CHANGED = 'Password has been changed successfully';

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

type PasswordAnswer = { accessToken?: string };

interface NewPassword {
  /** Null when the account has no name yet. */
  identity: RecoveryIdentity | null;
  /** Asked for when the change's turn has come; null when it can't be opened. */
  findPhrase: () => Promise<string | null>;
  newPassword: string;
  request: (body: RecoveryRequest) => PromiseLike<{ data?: PasswordAnswer; error?: unknown }>;
}

/**
 * Seals the phrase of the account on screen under another password, here and at the service. The sealed text is another one
 * each time: lying in the profile, it proves that this very change holds.
 */
export const replacePassword =
  ({ identity, findPhrase, newPassword, request }: NewPassword): AppThunk<Promise<ChangeEnd>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { activeUserId } = getState().user;
    const password = newPassword.trim();
    let encryptedSeedPhrase = '';
    const keep = (answer?: PasswordAnswer) =>
      dispatch(keepNewPassword(guard, activeUserId, { ...answer, password, encryptedSeedPhrase }));
    const end = await carryOut({
      subjects: [PASSWORD],
      guard,
      send: async () => {
        const phrase = await findPhrase();
        const body = phrase && identity && buildRecoveryRequest(identity, phrase, password);
        if (!body) return notSent();
        ({ encryptedSeedPhrase } = body);
        perhapsHeld = { guard, encryptedSeedPhrase };
        const answer = await request(body);
        // Also when another account is on screen by now.
        if (!answer.error) keep(answer.data);
        return answer;
      },
      holds: async () => {
        const profile = await dispatch(askProfile());
        return profile && profile.encryptedSeedPhrase === encryptedSeedPhrase;
      },
      whenDone: (answer) => answer ?? keep(),
    });
    void waitForEnd(end).then(() => {
      if (perhapsHeld?.encryptedSeedPhrase === encryptedSeedPhrase) perhapsHeld = null;
    });
    return end;
  };

let perhapsHeld: { guard: AccountGuard; encryptedSeedPhrase: string } | null = null;

/** The phrase under a password that the service may have taken already: until that is known, two open the account. */
export const getPerhapsHeldPhrase = (): string | null =>
  perhapsHeld?.guard.isCurrent() ? perhapsHeld.encryptedSeedPhrase : null;

interface NewKeys extends PasswordAnswer {
  password: string;
  encryptedSeedPhrase: string;
}

/**
 * Keeps what the service has accepted with the account that it is for, also when another one is on screen by now. An
 * account that has left the device is left alone.
 */
const keepNewPassword =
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
