import { guardAccount } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { openSeedPhrase, SEED_SIGNATURE_ACTIONS, signSeedAction } from '@/accounts/keys';
import { getRecoverySigningValue, resolveProfileRecoveryIdentity } from '@/accounts/loginIdentity';
import { describeIdentityError } from '@/api/identity/failures';
import { isOutage, OUTAGE_TEXT } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { changeProfile } from '@/auth/changeProfile';
import { readProfile } from '@/auth/readProfile';
import { userApi } from '@/auth/userApi';
import type { AppThunk } from '@/store/state';

const DEFAULT_AUTHENTICATOR = 'Google Authenticator';
const REMOVAL_FAILED = 'Could not turn off two-factor authentication.';

/** Null when the service gave none. Each call makes a new key. */
export const requestSecret = (): AppThunk<Promise<string | null>> => async (dispatch) => {
  const { data } = await dispatch(userApi.endpoints.setup2fa.initiate(undefined, { track: false }));
  return data?.secret || null;
};

/** Ends the set-up with a code that the authenticator has made. Gives what is wrong with it, null when it was right. */
export const confirmAuthenticator =
  (token: string): AppThunk<Promise<string | null>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const isRequired = () => getState().user.data?.required2fa === true;
    const { error } = await dispatch(
      userApi.endpoints.verify2fa.initiate({ token, keepRequired2fa: true }, { track: false }),
    );
    const isLost = error !== undefined && isOutage(error as Partial<ApiError>);
    if (!error || isLost) await dispatch(readProfile());
    if (!guard.isCurrent()) return null;
    if (error && !(isLost && isRequired())) {
      return isOutage(error as Partial<ApiError>) ? OUTAGE_TEXT : 'The code is incorrect';
    }
    const named = { authenticatorApp: DEFAULT_AUTHENTICATOR };
    const { data: profile } = getState().user;
    // Where the profile could not be read, this much is known of it.
    if (profile) dispatch(userActions.setData({ ...profile, ...named, required2fa: true }));
    void dispatch(changeProfile(named));
    return null;
  };

export type AuthenticatorRemoval =
  | { kind: 'removed'; isStillRequired: boolean }
  /** The password kept on this device opens the account no more. */
  | { kind: 'stale-password' }
  | { kind: 'failed'; text: string }
  /** Another account is on screen now. */
  | { kind: 'left' };

/** Takes the authenticator off the account, on the strength of the seed phrase that the password opens. */
export const removeAuthenticator =
  (password: string): AppThunk<Promise<AuthenticatorRemoval>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { phrases, data: profile } = getState().user;
    if (!phrases || !profile) return { kind: 'failed', text: REMOVAL_FAILED };
    const phrase = openSeedPhrase(phrases, password);
    if (phrase === null) return { kind: 'stale-password' };

    const identity = resolveProfileRecoveryIdentity(profile);
    const proof = await signSeedAction({
      seed: phrase,
      action: SEED_SIGNATURE_ACTIONS.OWN_TOTP_RESET,
      targetId: getRecoverySigningValue(identity),
    });
    const { error } = await dispatch(
      userApi.endpoints.delete2fa.initiate({ ...identity, ...proof }, { track: false }),
    );
    const isLost = error !== undefined && isOutage(error as Partial<ApiError>);
    const isRead = (!error || isLost) && (await dispatch(readProfile()));
    if (!guard.isCurrent()) return { kind: 'left' };

    const { data: present } = getState().user;
    const isStillRequired = isRead && present?.required2fa === true;
    if (error && !(isLost && isRead && !isStillRequired)) {
      return { kind: 'failed', text: describeRemovalFailure(error as Partial<ApiError>) };
    }
    if (present && !isRead) dispatch(userActions.setData({ ...present, required2fa: false }));
    return { kind: 'removed', isStillRequired };
  };

function describeRemovalFailure(error: Partial<ApiError>): string {
  if (error.data?.error === 'TOTP is not set up') {
    return 'Authenticator is not set up. Remove the security key on the web to turn off two-factor authentication.';
  }
  return describeIdentityError(error) ?? REMOVAL_FAILED;
}
