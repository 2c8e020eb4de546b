import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { generateWallet, hashSHA256, sealSeedPhrase } from '@/accounts/keys';
import { getRecoverySigningValue, type RecoveryIdentity } from '@/accounts/loginIdentity';
import { type ChangeEnd, carryOut, notSent, waitForEnd } from '@/api/changes';
import type { AppThunk } from '@/store/state';
import { askProfile } from '../readProfile';
import type { RecoveryRequest } from '../types';
import type { WalletCredentials } from './walletCredentials';

/** The subject of password changes. Changes that need the password wait until it is known which one is valid. */
export const PASSWORD = 'password';

export const PASSWORD_CHANGED = 'Password has been changed successfully';

/** Null when the platform can't derive a key. `newPassword` is already trimmed. */
export function buildRecoveryRequest(
  identity: RecoveryIdentity,
  phrase: string,
  newPassword: string,
): RecoveryRequest | null {
  const encryptedSeedPhrase = sealSeedPhrase(phrase, newPassword);
  if (encryptedSeedPhrase === null) return null;
  return signRecovery(identity, phrase, { hashedPassword: hashSHA256(newPassword), encryptedSeedPhrase });
}

/** Signs the request with the phrase's key, which proves the right to change the password. */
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
  /** Called just before the change is sent. Null when the phrase can't be opened. */
  findPhrase: () => Promise<string | null>;
  newPassword: string;
  request: (body: RecoveryRequest) => PromiseLike<{ data?: PasswordAnswer; error?: unknown }>;
}

/**
 * Encrypts the phrase of the account on screen with the new password, here and at the service. Each encryption gives a
 * different text: if the profile holds it, this very change has taken place.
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
        // Kept even if another account is on screen by now.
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

/**
 * The phrase under a new password that the service may have taken already. Until that is known, both the old and the
 * new password open the account.
 */
export const getPerhapsHeldPhrase = (): string | null =>
  perhapsHeld?.guard.isCurrent() ? perhapsHeld.encryptedSeedPhrase : null;

interface NewKeys extends PasswordAnswer {
  password: string;
  encryptedSeedPhrase: string;
}

/**
 * Stores the accepted password with the account that it belongs to, even if another one is on screen by now. Does
 * nothing if the account has left the device.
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
