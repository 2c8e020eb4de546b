/*
 * Creates an account, and finds out whether it exists when the service's answer leaves that open.
 * `registerAccount` gives `carryOut` two ways to a result: `send` posts the registration through
 * the identity check, and `holds` signs in and looks for the keys that were sent. `toResult`
 * brings both answers into the same form. Both ways also note whose session was opened, so that it
 * can be ended if the user has left the wizard.
 */
import type { AccountGuard } from '@/accounts/accountGuard';
import type { AuthSession } from '@/accounts/authSlice';
import { analytics } from '@/analytics';
import type { RunSensitiveAction } from '@/api/captcha/sensitiveAction';
import { type ChangeEnd, carryOut, type Holding, waitForEnd } from '@/api/changes';
import { describeGateFailure } from '@/api/identity/failures';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { authApi } from '../authApi';
import { findSentKeys } from '../credentials/sentKeys';
import type { WalletCredentials } from '../credentials/walletCredentials';
import { getDeviceId, getPlatform } from '../newSession/device';
import { endStraySession } from '../signOut/tellLogout';
import type { NewAccount, SignInResult, SignUpResult } from '../types';

export const REGISTRATION_FAILED = 'Registration failed. Please try again.';

interface Registration {
  firstName: string;
  /** The complete new address. */
  email: string;
  /**
   * Only the session takes this, trimmed; the requests carry `keys.hashedPassword`.
   */
  password: string;
  /**
   * Sending and checking have to use the same keys, because the check recognises the account by
   * its encrypted phrase.
   */
  keys: WalletCredentials;
}

/** The created account. The wizard signs it in after its last step. */
export interface RegistrationResult {
  session: AuthSession;
  /** Null when the answer has no user id: the wizard then can't offer a recovery address. */
  account: NewAccount | null;
}

const getUsername = (email: string) => email.replace(/@.*/s, '').toLowerCase();

function toResult(
  { firstName, email, password, keys }: Registration,
  answer: SignUpResult | SignInResult,
): RegistrationResult {
  const { results, user }: SignUpResult = answer;
  // The id can stand in three places. If it is in none, the empty string makes `account` null
  // below.
  const userId = results?.id ?? answer.id ?? user?.id ?? '';
  // `||` also passes over an empty token, so the session holds either a real token or undefined.
  const accessToken = answer.accessToken || results?.accessToken || undefined;
  return {
    session: {
      userId,
      fullName: firstName.trim() || undefined,
      mainAddress: results?.address ?? user?.address ?? email,
      encryptedSeedPhrase: keys.encryptedSeedPhrase,
      xpub: keys.xpub,
      password: password.trim(),
      accessToken,
    },
    account: userId ? { userId, accessToken } : null,
  };
}

/**
 * Asks the service by name and password whether the account was created. The phrase can't tell: a user may bring it
 * from another account.
 */
const findRegistration =
  (registration: Registration): AppThunk<Promise<Holding<RegistrationResult>>> =>
  async (dispatch) => {
    const { email, keys } = registration;
    const request = {
      isEnterprise: false as const,
      username: getUsername(email),
      password: keys.hashedPassword,
      deviceId: await getDeviceId(),
      platform: getPlatform(),
    };
    // A successful sign-in is not enough: the name and password may open an account with another
    // phrase, which must not pass for this registration.
    const found = await dispatch(
      findSentKeys(keys.encryptedSeedPhrase, () =>
        dispatch(authApi.endpoints.login.initiate(request, { track: false })),
      ),
    );
    // Only a find that carries an answer is converted; `true` and empty results go to `carryOut`
    // as they are.
    return found && found !== true ? { answer: toResult(registration, found.answer) } : found;
  };

export const registerAccount =
  (
    registration: Registration,
    wizard: AccountGuard,
    run: RunSensitiveAction,
  ): AppThunk<Promise<ChangeEnd<RegistrationResult>>> =>
  async (dispatch, getState) => {
    const { firstName, email, keys } = registration;
    const username = getUsername(email);
    // Set by `send` or `holds`, whichever gets an answer, and read once the end is settled.
    let sessionOf: string | undefined;
    const end = await carryOut({
      subjects: [`keys of ${username}`],
      guard: wizard,
      send: async () => {
        const { hashedPassword, encryptedSeedPhrase, xpub, publicKey } = keys;
        // Built outside the callback, so if `run` calls that more than once, the requests differ
        // only in their identity headers.
        const request = {
          name: firstName.trim(),
          username,
          password: hashedPassword,
          encryptedSeedPhrase,
          xpub,
          publicKey,
          deviceId: await getDeviceId(),
          platform: getPlatform(),
        };
        const answer = await run(async (identityHeaders) => {
          const body = { ...request, identityHeaders };
          return dispatch(authApi.endpoints.register.initiate(body, { track: false })).unwrap();
        });
        const data = toResult(registration, answer);
        sessionOf = data.account?.userId;
        return { data };
      },
      holds: async () => {
        const found = await dispatch(findRegistration(registration));
        // The check is itself a sign-in, so it too can leave a session that has to be ended.
        if (found && found !== true) sessionOf = found.answer.account?.userId;
        return found;
      },
      whenRepeated: [409],
      whenDone: () => analytics.logRegistrationComplete(),
    });
    // The user has left the wizard. The new session has to end, or the service's list would add the account to this
    // device.
    void waitForEnd(end).then(({ kind }) => {
      if (kind === 'left' && sessionOf) endStraySession(sessionOf, { getState });
    });
    // Returned without waiting for the final end, so the wizard can react to 'unknown' at once.
    return end;
  };

/**
 * A message from the identity check comes first, then the service's own; a missing or empty one
 * gives the general text.
 */
export const describeRegistrationFailure = (error: ApiError): string =>
  describeGateFailure(error) ?? (error.data?.error || REGISTRATION_FAILED);
