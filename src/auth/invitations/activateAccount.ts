/*
 * Sends the first keys of a member's account to the service, with a copy of the phrase sealed for
 * the organisation. activateAccount takes one of two routes, by invitation token or by the access
 * token of a sign-in, and gives both a sealFor function, as a changed organisation key needs a
 * newly sealed copy. Each route repeats its request at most once, after the service has called the
 * key incorrect. carryOut receives the sending, the check whether the keys already hold and the
 * sign-in that follows; findObstacle and describeActivationFailure interpret a failed end.
 */
import type { AccountGuard } from '@/accounts/accountGuard';
import { sealSeedForWorkspace } from '@/accounts/keys';
import { resolveLoginIdentity } from '@/accounts/loginIdentity';
import { analytics } from '@/analytics';
import { type ChangeEnd, carryOut, notSent } from '@/api/changes';
import { describeIdentityError } from '@/api/identity/failures';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { authApi } from '../authApi';
import { findSentPhrase } from '../credentials/sentKeys';
import type { WalletCredentials } from '../credentials/walletCredentials';
import { completeAuthSession } from '../newSession/completeAuthSession';
import { getDeviceId, getPlatform } from '../newSession/device';
import type { ActivationResult, MemberActivationRequest } from '../types';
import type { ActivationContext } from './checkInvitation';
import {
  ESCROW_INCORRECT_WORKSPACE_PUBLIC_KEY_MESSAGE,
  ESCROW_KEY_MISSING_MESSAGE,
  ESCROW_WORKSPACE_HAS_NO_KEY_MESSAGE,
  isEscrowConflict,
} from './escrow';
import { forgetMemberPhrase } from './memberPhrase';

export const ACTIVATION_FAILED = 'Failed to activate the account. Please try again.';

const requests = authApi.endpoints;
/**
 * RTK Query then keeps no entry for the call in the store.
 */
const UNTRACKED = { track: false };

interface Activation {
  context: ActivationContext;
  phrase: string;
  password: string;
  keys: WalletCredentials;
}

/** Why the account can't be activated here. Null when the member can try again. */
export type ActivationObstacle = 'expired' | 'already-activated' | 'session-expired';

type Attempt = { data?: ActivationResult; error?: unknown };

const KEY_MISSING = notSent(ESCROW_KEY_MISSING_MESSAGE);

/** Builds the request with the phrase encrypted for this key. */
type SealFor = (workspacePublicKey: string) => MemberActivationRequest;

/** The organisation has changed its key since the device asked for it. */
const isKeyOutdated = ({ error }: Attempt): boolean =>
  isEscrowConflict(error as Partial<ApiError>, ESCROW_INCORRECT_WORKSPACE_PUBLIC_KEY_MESSAGE);

const acceptInviteWithEscrow =
  (token: string, sealFor: SealFor): AppThunk<Promise<Attempt>> =>
  async (dispatch) => {
    const accept = async (): Promise<Attempt> => {
      // Each attempt asks for the key, even if the context holds one, so the repeat below seals
      // the phrase for the current key.
      const { data, error } = await dispatch(requests.checkInvite.initiate({ token }, UNTRACKED));
      if (error) return { error };
      const key = data?.workspacePublicKey?.trim();
      if (!key) return KEY_MISSING;
      return dispatch(requests.acceptInvite.initiate({ token, ...sealFor(key) }, UNTRACKED));
    };
    const first = await accept();
    // The second result stands, whatever it is: another 409 about the key reaches the caller
    // instead of causing a third attempt.
    return isKeyOutdated(first) ? accept() : first;
  };

const activateMemberWithEscrow =
  (context: ActivationContext, sealFor: SealFor): AppThunk<Promise<Attempt>> =>
  async (dispatch) => {
    const activate = async (key = '', accessToken = ''): Promise<Attempt> => {
      if (key.trim() === '') return KEY_MISSING;
      const body = { accessToken, ...sealFor(key.trim()) };
      return dispatch(requests.activateMember.initiate(body, UNTRACKED));
    };
    const first = await activate(context.workspacePublicKey, context.accessToken);
    // This route gets a new key by signing in again, which takes the hash of the one-time
    // password. Without that hash the first refusal is final.
    if (!isKeyOutdated(first) || !context.oneTimePasswordHash) return first;

    const signIn = {
      ...resolveLoginIdentity(context.email),
      password: context.oneTimePasswordHash,
      deviceId: await getDeviceId(),
      platform: getPlatform(),
    };
    const { data, error } = await dispatch(requests.login.initiate(signIn, UNTRACKED));
    if (error) return { error };
    // Both the token and the key of the new sign-in replace those of the context. An answer
    // without a token ends as a missing key, and so does one without a key, inside activate.
    return data?.accessToken ? activate(data.workspacePublicKey, data.accessToken) : KEY_MISSING;
  };

const ABOUT_THE_KEY = [ESCROW_WORKSPACE_HAS_NO_KEY_MESSAGE, ESCROW_INCORRECT_WORKSPACE_PUBLIC_KEY_MESSAGE];

export function findObstacle(error: ApiError, { inviteToken }: ActivationContext): ActivationObstacle | null {
  // These refusals are 409 too, so they must be sorted out before the last line, which would read
  // them as already-activated and close the wizard on a member who can try again.
  if (ABOUT_THE_KEY.some((text) => isEscrowConflict(error, text))) return null;
  if (!inviteToken) return error.status === 401 ? 'session-expired' : null;
  if (error.status === 410) return 'expired';
  return error.status === 409 ? 'already-activated' : null;
}

export function describeActivationFailure(error: ApiError): string {
  if (isEscrowConflict(error, ESCROW_WORKSPACE_HAS_NO_KEY_MESSAGE)) return ESCROW_KEY_MISSING_MESSAGE;
  if (isEscrowConflict(error, ESCROW_INCORRECT_WORKSPACE_PUBLIC_KEY_MESSAGE)) {
    return 'Something went wrong. Please try again.';
  }
  return describeIdentityError(error) ?? (error.data?.error || ACTIVATION_FAILED);
}

/** Sets the first keys of a member's account, and signs it in. */
export const activateAccount =
  (
    { context, phrase, password, keys }: Activation,
    wizard: AccountGuard,
  ): AppThunk<Promise<ChangeEnd<ActivationResult>>> =>
  (dispatch) => {
    const { encryptedSeedPhrase, xpub, publicKey, hashedPassword } = keys;
    return carryOut({
      subjects: [`keys of ${context.email}`],
      guard: wizard,
      send: async () => {
        const device = { deviceId: await getDeviceId(), platform: getPlatform() };
        // The sealed copy has to match the key sent beside it, so both are filled in for each
        // attempt; the other fields stay the same.
        const sealFor: SealFor = (workspacePublicKey) => ({
          password: hashedPassword,
          encryptedSeedPhrase,
          xpub,
          publicKey,
          ...device,
          workspacePublicKey,
          encryptedByWorkspaceKeySeedPhrase: sealSeedForWorkspace(phrase, workspacePublicKey),
        });
        const { inviteToken } = context;
        const activate = inviteToken
          ? acceptInviteWithEscrow(inviteToken, sealFor)
          : activateMemberWithEscrow(context, sealFor);
        return dispatch(activate);
      },
      holds: async () => {
        const found = await dispatch(findSentPhrase(phrase, encryptedSeedPhrase));
        // An empty finding or a plain true goes back as it is. Only a finding with a sign-in
        // answer is rewritten into an activation result, so that whenDone can read it like the
        // answer of the request itself.
        if (!found || found === true) return found;
        const { id, user, accessToken } = found.answer;
        return { answer: { userId: id || user?.id || '', domainEmail: user?.address ?? '', accessToken } };
      },
      whenRepeated: [401, 409, 410],
      whenDone: (answer) => {
        const { userId = '', accessToken, domainEmail } = answer ?? {};
        const session = { encryptedSeedPhrase, xpub, password, accessToken };
        // The address of the context steps in when the answer names none; || also covers the empty
        // string that holds fills in.
        const mainAddress = domainEmail || context.email;
        // The link of an invitation may have named another address.
        forgetMemberPhrase(context.email);
        dispatch(completeAuthSession({ userId, mainAddress, isEnterpriseUser: true, ...session }));
        analytics.logLogin({ userId });
      },
    });
  };
