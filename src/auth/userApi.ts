/*
 * Declares the requests for the user's account, profile, two-factor codes, devices and recovery
 * address as one RTK Query API, and exports its hooks. Some answers go beyond the request cache:
 * local sessions are applied to the accounts, the profile goes through `receiveProfile`, and the
 * recovery status is copied to the user slice. Setting, verifying or removing a recovery address
 * writes the new status to that slice and also invalidates the cached one, so that the service's
 * own answer can replace it.
 */
import { createApi } from '@reduxjs/toolkit/query/react';
import { userActions } from '@/accounts/authSlice';
import type { ProfileSwitch } from '@/accounts/profileSwitches';
import type { LocalSessionRecord, RecoveryEmailStatus, UserProfile } from '@/accounts/types';
import { ALIAS_URL, AUTH_URL, RECOVERY_EMAIL_URL, USER_URL } from '@/api/endpoints';
import { receiveAnswer } from '@/api/layers/receiveAnswer';
import { createApiBaseQuery, getStoreAccess } from '@/api/pipeline/apiBaseQuery';
import type { DeviceRegistration, FirstLoadArg } from '@/api/types';
import { receiveProfile } from './receiveProfile';
import { applyLocalSessions } from './signOut/localSessions';
import type { RecoveryRequest, UserEscrowBody } from './types';

/**
 * `Partial` lets a change carry a single field, such as `{ name }`. A profile field that isn't
 * picked here can't be sent by a typed caller.
 */
export type ProfileChange = Partial<
  Pick<
    UserProfile,
    | 'name'
    | 'timeFormat'
    | 'timezoneAuto'
    | 'timezone'
    | ProfileSwitch
    | 'authenticatorApp'
    | 'mailboxPositions'
    | 'xpub'
  >
>;

/**
 * The union makes the compiler ask for a username or an address, so a request can't lack both.
 */
type TotpRemoval = { signature: string; issuedAt: number } & ({ username: string } | { address: string });

/**
 * RTK Query calls this for failed mutations too, with the error as second argument. Returning no
 * tags then keeps the cached status and saves a needless request.
 */
const invalidateRecoveryEmailStatusOnSuccess = (_answer: unknown, error: unknown) =>
  error ? [] : (['RecoveryEmailStatus'] as const);

/**
 * Called once per endpoint while the API is being defined, and returns the handler for its later
 * requests. The answer isn't read: that the request succeeded is enough to know the status.
 */
const setRecoveryEmailStatus = (status: RecoveryEmailStatus) =>
  receiveAnswer((_answer: unknown, { dispatch }) => {
    // Needed beside the tag, because invalidating fetches again only while something subscribes to
    // the query; readers of the user slice would otherwise keep the old status.
    dispatch(userActions.setRecoveryEmailStatus(status));
  });

export const userApi = createApi({
  reducerPath: 'userApi',
  baseQuery: createApiBaseQuery,
  tagTypes: ['RecoveryEmailStatus'],
  endpoints: (build) => ({
    checkUsernameAvailabity: build.mutation<unknown, { username: string }>({
      // As a mutation, the check isn't cached by its argument, so a name typed a second time is
      // asked for again.
      query: (body) => ({ url: AUTH_URL.CHECK_USERNAME, method: 'POST', answer: 'status', body }),
    }),
    /** Ends the given sessions; an empty list ends the current one. */
    logout: build.mutation<unknown, string[]>({
      query: (sessions) => ({
        url: AUTH_URL.POST_LOGOUT,
        method: 'POST',
        answer: 'status',
        body: { sessions },
      }),
    }),
    getLocalSessions: build.query<{ sessions?: LocalSessionRecord[] }, void>({
      query: () => ({ url: AUTH_URL.GET_LOCAL_SESSIONS }),
      onQueryStarted: receiveAnswer(({ sessions }, store, _arg, stateWhenAsked) => {
        // Uses the accounts from the time of the request, because accounts may be added or removed
        // while the answer is on its way.
        applyLocalSessions(store, sessions, stateWhenAsked.user.accounts);
      }, 'Failed to fetch local sessions: '),
    }),
    getProfile: build.query<UserProfile, FirstLoadArg>({
      query: () => ({ url: USER_URL.GET_PROFILE }),
      // Only an explicit `isMount: true` counts; a call without an argument gives false. The
      // argument is also part of the cache key, so calls with and without it have separate
      // entries.
      onQueryStarted: (arg, api) =>
        receiveProfile(getStoreAccess(api), api.queryFulfilled, arg?.isMount === true),
    }),
    /** Callers load the profile again afterwards. */
    updateProfile: build.mutation<unknown, ProfileChange>({
      query: (body) => ({ url: USER_URL.PATCH_PROFILE, method: 'PATCH', answer: 'status', body }),
    }),
    updateUserEscrow: build.mutation<{ success: boolean }, UserEscrowBody>({
      query: (body) => ({ url: USER_URL.PUT_ESCROW, method: 'PUT', body }),
    }),
    deleteProdile: build.mutation<unknown, void>({
      query: () => ({ url: USER_URL.DELETE_PROFILE, method: 'DELETE', answer: 'status' }),
    }),
    /** Callers use `track: false` here and for `setup2fa`, which keeps tokens and secrets out of the request cache. */
    changePassword: build.mutation<{ accessToken?: string }, RecoveryRequest>({
      query: (body) => ({ url: AUTH_URL.POST_RECOVERY, method: 'POST', answer: 'status', body }),
    }),
    setup2fa: build.mutation<{ secret: string }, void>({
      query: () => ({ url: AUTH_URL.POST_2FA_TOTP, method: 'POST' }),
    }),
    verify2fa: build.mutation<unknown, { token: string; keepRequired2fa: true }>({
      // The type allows only `true` for `keepRequired2fa`, so a caller can neither omit the flag
      // nor turn it off.
      query: (body) => ({ url: AUTH_URL.PUT_2FA_TOTP, method: 'PUT', answer: 'status', body }),
    }),
    delete2fa: build.mutation<unknown, TotpRemoval>({
      query: (body) => ({ url: AUTH_URL.DELETE_2FA_TOTP, method: 'DELETE', answer: 'status', body }),
    }),
    /** A mutation, so that every call asks the service: keys change when an account is recovered. */
    getPublicKey: build.mutation<{ publicKey?: string }, string>({
      // The helper's result is the whole request here, not just its `url`.
      query: (address) => ALIAS_URL.GET_PUBLIC_KEY(address),
    }),
    putDevice: build.mutation<unknown, DeviceRegistration>({
      query: (body) => ({ url: USER_URL.PUT_DEVICE, method: 'PUT', answer: 'status', body }),
    }),
    getRecoveryEmailStatus: build.query<{ status: RecoveryEmailStatus; email?: string }, void>({
      query: () => ({ url: RECOVERY_EMAIL_URL.GET_STATUS }),
      extraOptions: { maxRetries: 2 },
      providesTags: ['RecoveryEmailStatus'],
      onQueryStarted: receiveAnswer(({ status }, { dispatch }) => {
        // Overwrites the status that a mutation below has set with the one that the service
        // reports.
        dispatch(userActions.setRecoveryEmailStatus(status));
      }),
    }),
    setRecoveryEmail: build.mutation<unknown, { email: string; password: string }>({
      // A newly set address still waits for its code, hence 'not_verified' after success;
      // `verifyRecoveryEmail` then moves it to 'verified'.
      query: (body) => ({ url: RECOVERY_EMAIL_URL.POST_SET, method: 'POST', answer: 'status', body }),
      invalidatesTags: invalidateRecoveryEmailStatusOnSuccess,
      onQueryStarted: setRecoveryEmailStatus('not_verified'),
    }),
    verifyRecoveryEmail: build.mutation<unknown, { code: string }>({
      query: (body) => ({ url: RECOVERY_EMAIL_URL.POST_VERIFY, method: 'POST', answer: 'status', body }),
      invalidatesTags: invalidateRecoveryEmailStatusOnSuccess,
      onQueryStarted: setRecoveryEmailStatus('verified'),
    }),
    resendRecoveryEmailCode: build.mutation<unknown, void>({
      query: () => ({ url: RECOVERY_EMAIL_URL.POST_RESEND, method: 'POST', answer: 'status' }),
    }),
    changeRecoveryEmail: build.mutation<unknown, { email: string; password: string }>({
      query: (body) => ({ url: RECOVERY_EMAIL_URL.PUT_CHANGE, method: 'PUT', answer: 'status', body }),
    }),
    removeRecoveryEmail: build.mutation<unknown, { password: string }>({
      query: (body) => ({ url: RECOVERY_EMAIL_URL.POST_REMOVE, method: 'POST', answer: 'status', body }),
      invalidatesTags: invalidateRecoveryEmailStatusOnSuccess,
      onQueryStarted: setRecoveryEmailStatus('not_set'),
    }),
  }),
});

/**
 * RTK Query derives these names from the endpoints, spelling included, so renaming an endpoint
 * renames its hook. `updateProfile` and `updateUserEscrow` have no hook here and are reached
 * through `userApi.endpoints`.
 */
export const {
  useCheckUsernameAvailabityMutation,
  useLogoutMutation,
  useGetLocalSessionsQuery,
  useGetProfileQuery,
  useLazyGetProfileQuery,
  useDeleteProdileMutation,
  useChangePasswordMutation,
  useSetup2faMutation,
  useVerify2faMutation,
  useDelete2faMutation,
  useGetPublicKeyMutation,
  usePutDeviceMutation,
  useGetRecoveryEmailStatusQuery,
  useLazyGetRecoveryEmailStatusQuery,
  useSetRecoveryEmailMutation,
  useVerifyRecoveryEmailMutation,
  useResendRecoveryEmailCodeMutation,
  useChangeRecoveryEmailMutation,
  useRemoveRecoveryEmailMutation,
} = userApi;
