import { guardAccount } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { SEED_SIGNATURE_ACTIONS, signSeedAction } from '@/accounts/keys';
import { getRecoverySigningValue, resolveProfileRecoveryIdentity } from '@/accounts/loginIdentity';
import { type ChangeEnd, carryOut, notSent } from '@/api/changes';
import { describeIdentityError } from '@/api/identity/failures';
import { isOutage, OUTAGE_TEXT } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { changeProfile } from '@/auth/changeProfile';
import { askProfile, readProfile } from '@/auth/readProfile';
import { PASSWORD } from '@/auth/session/newPassword';
import { userApi } from '@/auth/userApi';
import type { AppThunk } from '@/store/state';

const SECOND_FACTOR = 'second factor';
const DEFAULT_AUTHENTICATOR = 'Google Authenticator';
const NOT_SET_UP = 'TOTP is not set up';

/**
 * Null when the service gave none. Each call makes a new key, and only the newest counts: one whose answer was lost is of no
 * use.
 */
export const requestSecret = (): AppThunk<Promise<string | null>> => async (dispatch) => {
  const end = await carryOut({
    subjects: [SECOND_FACTOR],
    send: () => dispatch(userApi.endpoints.setup2fa.initiate(undefined, { track: false })),
  });
  return (end.kind === 'done' && end.answer?.secret) || null;
};

/** Ends the set-up with a code that the authenticator has made. */
export const confirmAuthenticator =
  (token: string): AppThunk<Promise<ChangeEnd>> =>
  (dispatch, getState) => {
    const guard = guardAccount(getState);
    /**
     * The profile tells that a factor is on, not whose. Off right before the request and on right behind it, it is this one:
     * nobody is told that a key works which another device has replaced.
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
        // Where the profile could not be read, this much is known of it.
        if (profile) dispatch(userActions.setData({ ...profile, ...named, required2fa: true }));
        void dispatch(changeProfile(named));
      },
    });
  };

export const describeCodeFailure = (error: ApiError): string =>
  isOutage(error) ? OUTAGE_TEXT : 'The code is incorrect';

/**
 * Takes the authenticator off the account, on the strength of its seed phrase. The profile tells then whether a second factor
 * is still required: a security key stays.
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
        // A security key hides whether the authenticator has gone. Asked to remove it again, the service tells.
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
