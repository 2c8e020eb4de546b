import type { SerializedError } from '@reduxjs/toolkit';
import { generateWallet } from '@/accounts/keys';
import type { Holding } from '@/api/changes';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { authApi } from '../authApi';
import { getDeviceId, getPlatform } from '../newSession/device';
import { findResetAccount, type ResetAccountRef } from '../signOut/deviceLogout';
import { endStraySession } from '../signOut/tellLogout';
import type { SeedSignInRequest, SignInResult } from '../types';

/**
 * When the answer to a request with new keys is lost, the service may still have taken them. Sending them again would
 * fail: the name is taken, the invitation or code used. A sign-in shows which keys the account has.
 */

/**
 * Ends the session of a sign-in that only checked the keys. Otherwise the service's list would add the account to this
 * device.
 */
export const endAskedSession =
  ({ id, user }: SignInResult): AppThunk<void> =>
  (_dispatch, getState) => {
    const userId = id || user?.id;
    if (userId) endStraySession(userId, { getState });
  };

/** Signs in to see whether the service has taken the keys. It has if the account holds the same encrypted phrase. */
export const findSentKeys =
  (
    encryptedSeedPhrase: string,
    signIn: () => PromiseLike<{ data?: SignInResult; error?: ApiError | SerializedError }>,
  ): AppThunk<Promise<Holding<SignInResult>>> =>
  async (dispatch) => {
    const { data, error } = await signIn();
    if (data?.encryptedSeedPhrase === encryptedSeedPhrase) return { answer: data };
    if (data) dispatch(endAskedSession(data));
    return data || (error as ApiError).status === 401 ? false : null;
  };

/** Throws on a phrase that gives no keys. */
export async function buildSeedSignIn(phrase: string): Promise<SeedSignInRequest> {
  const { publicKey, signMessage } = generateWallet(phrase);
  return {
    mainPublicKey: publicKey,
    signature: signMessage(publicKey),
    deviceId: await getDeviceId(),
    platform: getPlatform(),
  };
}

/**
 * Checks by a sign-in with the phrase, which must belong to one account only. Unlike wrong passwords, wrong phrases
 * block no account.
 */
export const findSentPhrase =
  (phrase: string, encryptedSeedPhrase: string): AppThunk<Promise<Holding<SignInResult>>> =>
  async (dispatch) => {
    const request = await buildSeedSignIn(phrase);
    return dispatch(
      findSentKeys(encryptedSeedPhrase, () =>
        dispatch(authApi.endpoints.loginWithSeed.initiate(request, { track: false })),
      ),
    );
  };

/**
 * Checks the same without keeping a session. For an account on this device the profile is read instead, because a
 * sign-in would end its session here.
 */
export const hasSentPhrase =
  (ref: ResetAccountRef, phrase: string, encryptedSeedPhrase: string): AppThunk<Promise<boolean | null>> =>
  async (dispatch, getState) => {
    const account = findResetAccount(getState().user.accounts, ref);
    if (account) {
      const { userId, accessToken } = account;
      const request = authApi.endpoints.getProfileOf.initiate({ userId, accessToken }, { track: false });
      const { data } = await dispatch(request);
      if (data) return data.encryptedSeedPhrase === encryptedSeedPhrase;
    }
    const found = await dispatch(findSentPhrase(phrase, encryptedSeedPhrase));
    if (!found || found === true) return found;
    dispatch(endAskedSession(found.answer));
    return true;
  };
