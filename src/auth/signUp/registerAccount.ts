import type { AuthSession } from '@/accounts/authSlice';
import { analytics } from '@/analytics';
import type { RunSensitiveAction } from '@/api/captcha/sensitiveAction';
import { describeIdentityError, describeSensitiveFailure } from '@/api/identity/failures';
import { isOutage, OUTAGE_TEXT } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { authApi } from '../authApi';
import { getDeviceId, getPlatform } from '../session/device';
import { findSentKeys, type SentKeysFate } from '../session/sentKeys';
import type { Refusal } from '../session/useSentKeys';
import type { WalletCredentials } from '../session/walletCredentials';
import type { NewAccount, SignInResult, SignUpResult } from '../types';

export const REGISTRATION_FAILED = 'Registration failed. Please try again.';

/** What the new account is to be. */
export interface Registration {
  firstName: string;
  /** The whole new address. */
  email: string;
  password: string;
  keys: WalletCredentials;
}

/** The new account, which is signed in only at the end. */
export interface RegistrationResult {
  session: AuthSession;
  /** Null when the service did not name the account: then nothing more can be set for it. */
  account: NewAccount | null;
}

export type RegistrationOutcome = { kind: 'registered'; result: RegistrationResult } | Refusal;

const getUsername = (email: string) => email.replace(/@.*/s, '').toLowerCase();

const refuse = (text: string): RegistrationOutcome => ({ kind: 'refused', text });

function toResult(
  { firstName, email, password, keys }: Registration,
  answer: SignUpResult,
): RegistrationResult {
  const { results, user } = answer;
  const userId = results?.id ?? answer.id ?? user?.id ?? '';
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

/** By name and password, not by phrase: whoever brings a phrase may have it from another account. */
const findRegistration =
  ({ email, keys }: Registration): AppThunk<Promise<SentKeysFate>> =>
  async (dispatch) => {
    const request = {
      isEnterprise: false as const,
      username: getUsername(email),
      password: keys.hashedPassword,
      deviceId: await getDeviceId(),
      platform: getPlatform(),
    };
    return dispatch(
      findSentKeys(keys.encryptedSeedPhrase, () =>
        dispatch(authApi.endpoints.login.initiate(request, { track: false })),
      ),
    );
  };

/**
 * Creates the account. `isUnsettled`: the same registration was sent before, and its answer was lost.
 */
export const registerAccount =
  (
    registration: Registration,
    isUnsettled: boolean,
    run: RunSensitiveAction,
  ): AppThunk<Promise<RegistrationOutcome>> =>
  async (dispatch) => {
    const { firstName, email, keys } = registration;
    const finish = (answer: SignUpResult | SignInResult): RegistrationOutcome => {
      analytics.logRegistrationComplete();
      return { kind: 'registered', result: toResult(registration, answer) };
    };
    if (isUnsettled) {
      const fate = await dispatch(findRegistration(registration));
      if (fate.kind === 'taken') return finish(fate.answer);
      if (fate.kind === 'unknown') {
        return { kind: 'unsettled', text: describeIdentityError(fate.error) ?? OUTAGE_TEXT };
      }
    }

    try {
      const { hashedPassword, encryptedSeedPhrase, xpub, publicKey } = keys;
      const request = {
        name: firstName.trim(),
        username: getUsername(email),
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
      return finish(answer);
    } catch (failure) {
      const gateText = describeSensitiveFailure(failure);
      if (gateText !== null) return refuse(gateText);
      if (failure instanceof Error) {
        console.error('[Auth] The registration could not be sent:', failure);
        return refuse(REGISTRATION_FAILED);
      }
      const error = failure as Partial<ApiError>;
      if (isOutage(error)) return { kind: 'unsettled', text: OUTAGE_TEXT };
      // The network may have repeated the request by itself, and brought the second answer.
      const fate = error.status === 409 ? await dispatch(findRegistration(registration)) : null;
      if (fate?.kind === 'taken') return finish(fate.answer);
      if (fate?.kind === 'unknown') return { kind: 'unsettled', text: OUTAGE_TEXT };
      return refuse(error.data?.error || REGISTRATION_FAILED);
    }
  };
