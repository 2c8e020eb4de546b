import type { SerializedError } from '@reduxjs/toolkit';
import { generateWallet } from '@/accounts/keys';
import type { Holding } from '@/api/changes';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { authApi } from '../authApi';
import { findResetAccount, type ResetAccountRef } from '../signOut/deviceLogout';
import { endStraySession } from '../signOut/tellLogout';
import type { SeedSignInRequest, SignInResult } from '../types';
import { getDeviceId, getPlatform } from './device';

/**
 * Where the answer to a request with new keys was lost, the service may have taken them. Sent once more they would be refused:
 * the name is taken, the invitation used, the code spent. A sign-in tells whose keys the account has.
 */

/** For a sign-in that was only a question. Its session would bring the account to this device. */
export const endAskedSession =
  ({ id, user }: SignInResult): AppThunk<void> =>
  (_dispatch, getState) => {
    const userId = id || user?.id;
    if (userId) endStraySession(userId, { getState });
  };

/** Signs in with what was sent along. Only the very phrase that was sealed then counts. */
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

/** For keys whose phrase belongs to one account only. A wrong phrase blocks nobody, as wrong passwords do. */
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
 * The same, for an account that the user signs in to later. One that is on this device is asked for its profile: a sign-in
 * would end its session here.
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
