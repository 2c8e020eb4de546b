import { type BaseQueryFn, createApi } from '@reduxjs/toolkit/query/react';
import type { AccountGuard } from '@/accounts/accountGuard';
import { AUTH_HEADER_ACTIVE_USER_ID, AUTH_RESPONSE_HEADER_ACTIVE_USER_ID } from '@/accounts/registry';
import type { UserProfile } from '@/accounts/types';
import { AUTH_URL, RECOVERY_EMAIL_URL, USER_URL } from '@/api/endpoints';
import { sendThroughIdentity } from '@/api/identity/gate';
import { getStoreAccess } from '@/api/pipeline/apiBaseQuery';
import { applyClientHeaders } from '@/api/pipeline/clientHeaders';
import {
  type ApiMeta,
  type ApiRequest,
  type PreparedRequest,
  prepareRequest,
  sendRequest,
} from '@/api/pipeline/request';
import { abandonRenewals, refreshAuthSession, repeatIfExpired } from '@/api/session';
import type { ApiError, IdentityHeaders } from '@/api/types';
import { BASE_URL } from '@/deployment/environment';
import { abandonLogouts, endStraySession } from './signOut/tellLogout';
import type {
  ActivationResult,
  InviteCheckResult,
  MemberActivationRequest,
  NewAccount,
  RecoveryEmailRecord,
  RecoveryEmailResetRequest,
  RecoveryRequest,
  SeedSignInRequest,
  SignInRequest,
  SignInResult,
  SignUpRequest,
  SignUpResult,
} from './types';

/** The user can't go back while new keys are being sent, so a dead connection ends after this time. */
const TIMEOUT_MS = 60_000;

/**
 * These requests have no session, or belong to an account that isn't active yet. They carry nothing of the active
 * account, and their answers, even a 401, don't affect it.
 */
const gatedAuthBaseQuery: BaseQueryFn<
  string | ApiRequest,
  unknown,
  ApiError,
  AuthEndpointOptions | undefined,
  ApiMeta
> = async (args, api, options) => {
  const { signal } = api;
  const send = async (request: PreparedRequest) => {
    const result = await sendRequest(request, {
      baseUrl: BASE_URL,
      prepareHeaders: applyClientHeaders,
      signal,
      headMs: TIMEOUT_MS,
      onHead: options?.beginsSession && endFormerExchanges,
    });
    const userId = options?.beginsSession && getNewcomer(result.meta?.response);
    // A session has begun, but its answer broke off or the caller cancelled it. The session has to end, or the
    // service's list would add the account to this device.
    if (userId && result.error) endStraySession(userId, getStoreAccess(api));
    return result;
  };
  const request = prepareRequest(args);
  const attempt = () => sendThroughIdentity(request, send, { signal, account: request.account });
  const result = await attempt();
  // The session of an account that isn't on screen may have expired during the steps before.
  const userId = request.headers[AUTH_HEADER_ACTIVE_USER_ID];
  if (userId === undefined) return result;
  const renew = () => refreshAuthSession(userId).catch(() => false);
  return repeatIfExpired(result, result.error?.status, renew, attempt);
};

interface AuthEndpointOptions {
  beginsSession?: true;
}

/** The account whose session has begun with this answer. */
const getNewcomer = (response: Response | undefined): string | null =>
  response?.ok ? response.headers.get(AUTH_RESPONSE_HEADER_ACTIVE_USER_ID) : null;

/**
 * The answer has set the new session's cookie. Late answers for the account's former session could replace it, so their
 * requests are cancelled.
 */
function endFormerExchanges(answer: Response): void {
  const userId = getNewcomer(answer);
  if (!userId) return;
  abandonRenewals([userId]);
  abandonLogouts(userId);
}

const extraOptions: AuthEndpointOptions = { beginsSession: true };

const post = (url: string, body?: object, headers?: ApiRequest['headers']): ApiRequest => ({
  url,
  method: 'POST',
  body,
  headers,
});

/** For requests that are answered by their status alone. */
const submit = (...request: Parameters<typeof post>): ApiRequest => ({
  ...post(...request),
  answer: 'status',
});

const headersOf = ({ userId, accessToken }: NewAccount) => ({
  [AUTH_HEADER_ACTIVE_USER_ID]: userId,
  Authorization: accessToken ? `Bearer ${accessToken}` : undefined,
});

/**
 * Answers hold keys and tokens. Callers send these requests with `track: false`, which keeps them out of the request
 * cache.
 */
export const authApi = createApi({
  reducerPath: 'authApi',
  baseQuery: gatedAuthBaseQuery,
  endpoints: (build) => ({
    login: build.mutation<SignInResult, SignInRequest>({
      query: (body) => post(AUTH_URL.SIGN_IN, body),
      extraOptions,
    }),
    loginWithSeed: build.mutation<SignInResult, SeedSignInRequest>({
      query: (body) => post(AUTH_URL.SIGN_IN_SEED, body),
      extraOptions,
    }),
    register: build.mutation<SignUpResult, SignUpRequest & { identityHeaders: IdentityHeaders }>({
      query: ({ identityHeaders, ...body }) =>
        post(AUTH_URL.SIGN_UP, body, { ...identityHeaders, [AUTH_HEADER_ACTIVE_USER_ID]: undefined }),
      extraOptions,
    }),
    activateMember: build.mutation<ActivationResult, MemberActivationRequest & { accessToken: string }>({
      query: ({ accessToken, ...body }) =>
        post(AUTH_URL.POST_MEMBER_ACTIVATE, body, { Authorization: `Bearer ${accessToken}` }),
      extraOptions,
    }),
    checkInvite: build.mutation<InviteCheckResult, { token: string }>({
      query: (body) => post(AUTH_URL.POST_INVITE_CHECK, body),
    }),
    acceptInvite: build.mutation<ActivationResult, MemberActivationRequest & { token: string }>({
      query: (body) => post(AUTH_URL.POST_INVITE_ACCEPT, body),
      extraOptions,
    }),
    recoverPassword: build.mutation<{ accessToken?: string }, RecoveryRequest & { account?: AccountGuard }>({
      query: ({ account, ...body }) => ({ ...submit(AUTH_URL.POST_RECOVERY, body), account }),
      onQueryStarted: async (_body, { queryFulfilled }) => {
        await queryFulfilled.catch(({ error }) => {
          console.error('Recovery failed, but not logging out user:', error);
        });
      },
    }),
    initiateRecoveryEmail: build.mutation<unknown, { username: string }>({
      query: (body) => submit(AUTH_URL.RECOVERY_EMAIL_INITIATE, body),
    }),
    verifyRecoveryEmailCode: build.mutation<
      { resetToken: string },
      { username: string; code: string; token2fa?: string }
    >({
      query: (body) => post(AUTH_URL.RECOVERY_EMAIL_VERIFY_CODE, body),
    }),
    resetPasswordWithRecoveryEmail: build.mutation<unknown, RecoveryEmailResetRequest>({
      query: (body) => submit(AUTH_URL.RECOVERY_EMAIL_RESET_PASSWORD, body),
    }),
    setNewAccountRecoveryEmail: build.mutation<
      unknown,
      { account: NewAccount; email: string; password: string }
    >({
      query: ({ account, ...body }) => submit(RECOVERY_EMAIL_URL.POST_SET, body, headersOf(account)),
    }),
    verifyNewAccountRecoveryEmail: build.mutation<unknown, { account: NewAccount; code: string }>({
      query: ({ account, ...body }) => submit(RECOVERY_EMAIL_URL.POST_VERIFY, body, headersOf(account)),
    }),
    /** The profile of any account with a session on this device. A mutation, so that every call asks the service. */
    getProfileOf: build.mutation<UserProfile, NewAccount>({
      query: (account) => ({ url: USER_URL.GET_PROFILE, headers: headersOf(account) }),
    }),
    /** A mutation, so that every call asks the service. */
    getNewAccountRecoveryEmailStatus: build.mutation<RecoveryEmailRecord, { account: NewAccount }>({
      query: ({ account }) => ({ url: RECOVERY_EMAIL_URL.GET_STATUS, headers: headersOf(account) }),
    }),
    resendNewAccountRecoveryEmailCode: build.mutation<unknown, { account: NewAccount }>({
      query: ({ account }) => submit(RECOVERY_EMAIL_URL.POST_RESEND, undefined, headersOf(account)),
    }),
  }),
});

export const {
  useLoginMutation,
  useLoginWithSeedMutation,
  useRegisterMutation,
  useActivateMemberMutation,
  useCheckInviteMutation,
  useAcceptInviteMutation,
  useRecoverPasswordMutation,
  useInitiateRecoveryEmailMutation,
  useVerifyRecoveryEmailCodeMutation,
  useResetPasswordWithRecoveryEmailMutation,
  useSetNewAccountRecoveryEmailMutation,
  useVerifyNewAccountRecoveryEmailMutation,
  useResendNewAccountRecoveryEmailCodeMutation,
} = authApi;
