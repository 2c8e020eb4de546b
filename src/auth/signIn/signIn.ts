import type { SerializedError } from '@reduxjs/toolkit';
import { canAddAccount, findAccount } from '@/accounts/accountList';
import { hashSHA256, openSeedPhrase } from '@/accounts/keys';
import { type LoginIdentity, resolveLoginIdentity } from '@/accounts/loginIdentity';
import { ACCOUNTS_LIMIT_ERROR_MESSAGE } from '@/accounts/registry';
import { analytics } from '@/analytics';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { authApi } from '../authApi';
import { buildSeedSignIn } from '../credentials/sentKeys';
import type { ActivationContext } from '../invitations/checkInvitation';
import { ESCROW_KEY_MISSING_MESSAGE } from '../invitations/escrow';
import { sealCurrentUserSeed } from '../invitations/sealCurrentUserSeed';
import { completeAuthSession } from '../newSession/completeAuthSession';
import { getDeviceId, getPlatform } from '../newSession/device';
import { backupCodeSignInMessage } from '../secondFactor';
import { endStraySession } from '../signOut/tellLogout';
import type { SignInResult } from '../types';
import {
  readPasswordFailure,
  readPhraseFailure,
  type SignInError,
  type SignInFailure,
} from './signInFailure';

/** The second factor that the user gave. */
export type GivenFactor = { step: 'code'; code: string } | { step: 'backup-code'; backupCode: string };

interface PasswordAttempt {
  username: string;
  /** Trimmed, as it was when the account got it. */
  password: string;
  factor?: GivenFactor;
}

interface PhraseAttempt {
  /** Valid and trimmed. */
  phrase: string;
  /** The text of the password field. If it opens the phrase, it is kept as the account's password. */
  typedPassword: string;
}

export type SignInOutcome =
  /** `notice`: shown after the sign-in, such as how many backup codes are left. */
  | { kind: 'signed-in'; notice?: string }
  | { kind: 'failed'; failure: SignInFailure }
  /** An organisation's member has no keys yet, and has to activate the account first. */
  | { kind: 'activation'; context: ActivationContext }
  /** The user left the step or began another attempt before the answer came. */
  | { kind: 'given-up' };

interface Exchange extends PromiseLike<{ data?: SignInResult; error?: ApiError | SerializedError }> {
  abort: () => void;
}

/** If the request can't be built, the result is the same as when the service doesn't answer. */
async function exchangeForSession<Body>(
  build: () => Promise<Body>,
  send: (body: Body) => Exchange,
  signal: AbortSignal,
): Promise<{ answer: SignInResult } | { error: SignInError }> {
  try {
    const exchange = send(await build());
    const abort = () => exchange.abort();
    signal.addEventListener('abort', abort);
    const { data, error } = await exchange;
    signal.removeEventListener('abort', abort);
    // An answer with neither a user id nor a token has not begun a session.
    if (data && (getUserId(data) || data.accessToken)) return { answer: data };
    return { error: (error as SignInError) ?? {} };
  } catch (error) {
    console.error('[Auth] The sign-in could not be sent:', error);
    return { error: {} };
  }
}

function getUserId({ id, user }: SignInResult): string {
  return id || user?.id || '';
}

function toFactorFields(factor: GivenFactor | undefined) {
  if (factor === undefined) return {};
  return factor.step === 'code'
    ? { token2fa: factor.code }
    : { factor2fa: 'backup_code' as const, backupCode: factor.backupCode };
}

const fail = (failure: SignInFailure): SignInOutcome => ({ kind: 'failed', failure });

/**
 * While the service answered, another window may have added the last account for which there was room. Adding this one
 * would remove the first, so its new session ends again.
 */
const refuseWithoutRoom =
  (userId: string): AppThunk<SignInOutcome | null> =>
  (_dispatch, getState) => {
    const { accounts } = getState().user;
    if (!userId || canAddAccount(accounts) || findAccount(accounts, userId)) return null;
    endStraySession(userId, { getState });
    return fail({ kind: 'message', text: ACCOUNTS_LIMIT_ERROR_MESSAGE });
  };

/** `track: false` keeps the answer, which holds keys, out of the request cache. */
export const signInWithPassword =
  ({ username, password, factor }: PasswordAttempt, signal: AbortSignal): AppThunk<Promise<SignInOutcome>> =>
  async (dispatch) => {
    const identity = resolveLoginIdentity(username);
    const result = await exchangeForSession(
      async () => ({
        ...identity,
        password: hashSHA256(password),
        deviceId: await getDeviceId(),
        platform: getPlatform(),
        ...toFactorFields(factor),
      }),
      (body) => dispatch(authApi.endpoints.login.initiate(body, { track: false })),
      signal,
    );
    if (signal.aborted) return { kind: 'given-up' };
    if ('error' in result) {
      return fail(readPasswordFailure(factor?.step ?? 'password', result.error, Date.now()));
    }
    const { answer } = result;
    if (answer.needChangePassword) return beginActivation(identity, hashSHA256(password), answer);

    const userId = getUserId(answer);
    const refusal = dispatch(refuseWithoutRoom(userId));
    if (refusal) return refusal;
    dispatch(
      completeAuthSession({
        userId,
        fullName: answer.user?.name,
        mainAddress: identity.isEnterprise ? identity.email : answer.user?.address,
        isEnterpriseUser: identity.isEnterprise,
        encryptedSeedPhrase: answer.encryptedSeedPhrase,
        xpub: answer.xpub || undefined,
        password,
        accessToken: answer.accessToken,
      }),
    );
    analytics.logLogin({ userId });
    if (identity.isEnterprise && answer.encryptedSeedPhrase) {
      const phrase = openSeedPhrase(answer.encryptedSeedPhrase, password);
      if (phrase !== null) void dispatch(sealCurrentUserSeed(phrase));
    }
    const notice = answer.backupCodeUsed ? backupCodeSignInMessage(answer.backupCodesLeft) : undefined;
    return { kind: 'signed-in', notice };
  };

/** A member signed in with a one-time password. The account has no keys yet: the member has to activate it. */
function beginActivation(
  identity: LoginIdentity,
  oneTimePasswordHash: string,
  { accessToken, workspacePublicKey }: SignInResult,
): SignInOutcome {
  const refuse = (text: string) => fail({ kind: 'message', text, field: 'password' });
  if (!identity.isEnterprise || !accessToken) return refuse('Failed to sign in. Please try again.');
  const key = workspacePublicKey?.trim();
  if (!key) return refuse(ESCROW_KEY_MISSING_MESSAGE);
  const { email } = identity;
  const context = { email, accessToken, workspacePublicKey: key, oneTimePasswordHash };
  return { kind: 'activation', context };
}

export const signInWithPhrase =
  ({ phrase, typedPassword }: PhraseAttempt, signal: AbortSignal): AppThunk<Promise<SignInOutcome>> =>
  async (dispatch) => {
    const result = await exchangeForSession(
      () => buildSeedSignIn(phrase),
      (body) => dispatch(authApi.endpoints.loginWithSeed.initiate(body, { track: false })),
      signal,
    );
    if (signal.aborted) return { kind: 'given-up' };
    if ('error' in result) return fail(readPhraseFailure(result.error));
    const { answer } = result;
    if (answer.needChangePassword) {
      const { accessToken, user, workspacePublicKey } = answer;
      if (accessToken && user?.address) {
        const context = { email: user.address, accessToken, workspacePublicKey };
        return { kind: 'activation', context };
      }
      const text = 'Sign in with your email and temporary password.';
      return fail({ kind: 'message', text, field: 'phrase' });
    }

    const userId = getUserId(answer);
    const refusal = dispatch(refuseWithoutRoom(userId));
    if (refusal) return refusal;
    const { encryptedSeedPhrase = '' } = answer;
    const isOwnPassword = openSeedPhrase(encryptedSeedPhrase, typedPassword) === phrase;
    dispatch(
      completeAuthSession({
        userId,
        fullName: answer.user?.name,
        mainAddress: answer.user?.address,
        encryptedSeedPhrase: answer.encryptedSeedPhrase,
        xpub: answer.xpub || undefined,
        password: isOwnPassword ? typedPassword : undefined,
        accessToken: answer.accessToken,
      }),
    );
    if (answer.workspacePublicKey !== undefined) void dispatch(sealCurrentUserSeed(phrase));
    return { kind: 'signed-in' };
  };
