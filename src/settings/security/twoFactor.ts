import { guardAccount } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { SEED_SIGNATURE_ACTIONS, signSeedAction } from '@/accounts/keys';
import { getRecoverySigningValue, resolveProfileRecoveryIdentity } from '@/accounts/loginIdentity';
import { type ChangeEnd, carryOut, notSent } from '@/api/changes';
import { describeIdentityError } from '@/api/identity/failures';
import { isOutage, OUTAGE_TEXT } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { changeProfile } from '@/auth/changeProfile';
import { PASSWORD } from '@/auth/credentials/newPassword';
import { askProfile, readProfile } from '@/auth/readProfile';
import { userApi } from '@/auth/userApi';
import type { AppThunk } from '@/store/state';

const SECOND_FACTOR = 'second factor';
const DEFAULT_AUTHENTICATOR = 'Google Authenticator';
const NOT_SET_UP = 'TOTP is not set up';

/**
 * Requests a key for an authenticator; null if that fails. Each request makes a new key and cancels the one before, so
 * a key whose answer was lost can't be used.
 */
export const requestSecret = (): AppThunk<Promise<string | null>> => async (dispatch) => {
  const end = await carryOut({
    subjects: [SECOND_FACTOR],
    send: () => dispatch(userApi.endpoints.setup2fa.initiate(undefined, { track: false })),
    // The next change waits until a late request can't cancel its key any more.
    holds: async (_error, isSettled) => (isSettled ? 'unclear' : null),
  });
  return (end.kind === 'done' && end.answer?.secret) || null;
};

/** Completes the set-up with a code from the authenticator. */
export const confirmAuthenticator =
  (token: string): AppThunk<Promise<ChangeEnd>> =>
  (dispatch, getState) => {
    const guard = guardAccount(getState);
    /**
     * The profile says whether a second factor is on, not which one. After a lost answer, our authenticator counts as
     * set up only if none was on right before the request: otherwise it may be another device's.
     */
    let wasOff = false;
    return carryOut({
      subjects: [SECOND_FACTOR],
      guard,
      send: async () => {
        const profile = (await dispatch(askProfile())) ?? getState().user.data;
        if (!guard.isCurrent()) return notSent();
        wasOff = profile?.required2fa === false;
        return dispatch(
          userApi.endpoints.verify2fa.initiate({ token, keepRequired2fa: true }, { track: false }),
        );
      },
      holds: async () => {
        const profile = await dispatch(askProfile());
        return profile && wasOff && profile.required2fa;
      },
      whenRepeated: ['Invalid 2fa token'],
      whenDone: async (answer) => {
        if (answer !== undefined) await dispatch(readProfile());
        const named = { authenticatorApp: DEFAULT_AUTHENTICATOR };
        const { data: profile } = getState().user;
        // If the profile couldn't be read, update what is certain.
        if (profile) dispatch(userActions.setData({ ...profile, ...named, required2fa: true }));
        void dispatch(changeProfile(named));
      },
    });
  };

export const describeCodeFailure = (error: ApiError): string =>
  isOutage(error) ? OUTAGE_TEXT : 'The code is incorrect';

/**
 * Removes the authenticator, with a request signed by the account's seed phrase. Two-factor sign-in stays on if the
 * account also has a security key; the profile says so.
 */
export const removeAuthenticator =
  (phrase: string): AppThunk<Promise<ChangeEnd>> =>
  (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { data: profile } = getState().user;
    const remove = async () => {
      if (!profile) return notSent();
      const identity = resolveProfileRecoveryIdentity(profile);
      const proof = await signSeedAction({
        seed: phrase,
        action: SEED_SIGNATURE_ACTIONS.OWN_TOTP_RESET,
        targetId: getRecoverySigningValue(identity),
      });
      if (!guard.isCurrent()) return notSent();
      return dispatch(userApi.endpoints.delete2fa.initiate({ ...identity, ...proof }, { track: false }));
    };
    return carryOut({
      subjects: [SECOND_FACTOR, PASSWORD],
      guard,
      send: remove,
      holds: async (failure) => {
        const present = await dispatch(askProfile());
        if (!present?.required2fa) return present && true;
        if (isNotSetUp(failure)) return false;
        // With a security key the profile looks the same with and without an authenticator. A second request to remove
        // it shows whether it is gone.
        const { error } = await remove();
        if (!error || isNotSetUp(error as ApiError)) return { answer: {} };
        return isOutage(error as ApiError) ? null : false;
      },
      whenRepeated: [NOT_SET_UP],
      whenDone: async (answer) => {
        const isRead = answer === undefined || (await dispatch(readProfile()));
        const { data: present } = getState().user;
        if (present && !isRead) dispatch(userActions.setData({ ...present, required2fa: false }));
      },
    });
  };

const isNotSetUp = ({ data }: ApiError): boolean => data?.error === NOT_SET_UP;

export function describeRemovalFailure(error: ApiError): string {
  if (isNotSetUp(error)) {
    return 'Authenticator is not set up. Remove the security key on the web to turn off two-factor authentication.';
  }
  return describeIdentityError(error) ?? 'Could not turn off two-factor authentication.';
}
