import type { SerializedError } from '@reduxjs/toolkit';
import { generateWallet } from '@/accounts/keys';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { authApi } from '../authApi';
import { endStraySession } from '../signOut/tellLogout';
import type { SeedSignInRequest, SignInResult } from '../types';
import { getDeviceId, getPlatform } from './device';

/**
 * Where the answer to a request with new keys was lost, the service may have taken them. Sent once more they would be
 * refused: the name is taken, the invitation used, the code spent. So whoever tries again looks first.
 */
export type SentKeysFate =
  /** An account holds them, and a session for it has begun. */
  { kind: 'taken'; answer: SignInResult } | { kind: 'not-taken' } | { kind: 'unknown'; error: ApiError };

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
  ): AppThunk<Promise<SentKeysFate>> =>
  async (dispatch) => {
    const { data, error } = await signIn();
    if (data?.encryptedSeedPhrase === encryptedSeedPhrase) return { kind: 'taken', answer: data };
    if (data) dispatch(endAskedSession(data));
    const failure = error as ApiError | undefined;
    return !failure || failure.status === 401 ? { kind: 'not-taken' } : { kind: 'unknown', error: failure };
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
  (phrase: string, encryptedSeedPhrase: string): AppThunk<Promise<SentKeysFate>> =>
  async (dispatch) => {
    const request = await buildSeedSignIn(phrase);
    return dispatch(
      findSentKeys(encryptedSeedPhrase, () =>
        dispatch(authApi.endpoints.loginWithSeed.initiate(request, { track: false })),
      ),
    );
  };
