import { sealSeedForWorkspace } from '@/accounts/keys';
import { resolveLoginIdentity } from '@/accounts/loginIdentity';
import { analytics } from '@/analytics';
import { describeIdentityError } from '@/api/identity/failures';
import { isOutage, OUTAGE_TEXT } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { authApi } from '../authApi';
import { completeAuthSession } from '../session/completeAuthSession';
import { getDeviceId, getPlatform } from '../session/device';
import { findSentPhrase } from '../session/sentKeys';
import type { Refusal } from '../session/useSentKeys';
import type { WalletCredentials } from '../session/walletCredentials';
import type { ActivationResult, MemberActivationRequest } from '../types';
import type { ActivationContext } from './checkInvitation';
import {
  ESCROW_INCORRECT_WORKSPACE_PUBLIC_KEY_MESSAGE,
  ESCROW_KEY_MISSING_MESSAGE,
  ESCROW_WORKSPACE_HAS_NO_KEY_MESSAGE,
  isEscrowConflict,
} from './escrow';

export const ACTIVATION_FAILED = 'Failed to activate the account. Please try again.';

const requests = authApi.endpoints;
const UNTRACKED = { track: false };

export interface Activation {
  context: ActivationContext;
  phrase: string;
  password: string;
  keys: WalletCredentials;
}

export type ActivationOutcome =
  Refusal | { kind: 'activated' | 'expired' | 'already-activated' | 'session-expired' };

type Attempt =
  | { kind: 'accepted'; answer: ActivationResult }
  /** `isSent`: the keys were on their way, not only a question before. */
  | { kind: 'failed'; error: ApiError; isSent: boolean }
  | { kind: 'key-missing' };

/** The phrase goes along sealed to the key that is given, and to no other. */
type SealFor = (workspacePublicKey: string) => MemberActivationRequest;

const toAttempt = ({ data, error }: { data?: ActivationResult; error?: unknown }): Attempt =>
  data ? { kind: 'accepted', answer: data } : { kind: 'failed', error: error as ApiError, isSent: true };

/** The organisation has changed its key since it was asked for. */
const isKeyOutdated = (attempt: Attempt): boolean =>
  attempt.kind === 'failed' && isEscrowConflict(attempt.error, ESCROW_INCORRECT_WORKSPACE_PUBLIC_KEY_MESSAGE);

const acceptInviteWithEscrow =
  (token: string, sealFor: SealFor): AppThunk<Promise<Attempt>> =>
  async (dispatch) => {
    const accept = async (): Promise<Attempt> => {
      const { data, error } = await dispatch(requests.checkInvite.initiate({ token }, UNTRACKED));
      if (error) return { kind: 'failed', error: error as ApiError, isSent: false };
      const key = data?.workspacePublicKey?.trim();
      if (!key) return { kind: 'key-missing' };
      return toAttempt(await dispatch(requests.acceptInvite.initiate({ token, ...sealFor(key) }, UNTRACKED)));
    };
    const first = await accept();
    return isKeyOutdated(first) ? accept() : first;
  };

const activateMemberWithEscrow =
  (context: ActivationContext, sealFor: SealFor): AppThunk<Promise<Attempt>> =>
  async (dispatch) => {
    const activate = async (key = '', accessToken = ''): Promise<Attempt> => {
      if (key.trim() === '') return { kind: 'key-missing' };
      const body = { accessToken, ...sealFor(key.trim()) };
      return toAttempt(await dispatch(requests.activateMember.initiate(body, UNTRACKED)));
    };
    const first = await activate(context.workspacePublicKey, context.accessToken);
    if (!isKeyOutdated(first) || !context.oneTimePasswordHash) return first;

    const signIn = {
      ...resolveLoginIdentity(context.email),
      password: context.oneTimePasswordHash,
      deviceId: await getDeviceId(),
      platform: getPlatform(),
    };
    const { data, error } = await dispatch(requests.login.initiate(signIn, UNTRACKED));
    if (error) return { kind: 'failed', error: error as ApiError, isSent: false };
    return data?.accessToken ? activate(data.workspacePublicKey, data.accessToken) : { kind: 'key-missing' };
  };

function readRefusal(error: ApiError, isInvited: boolean): ActivationOutcome {
  if (isEscrowConflict(error, ESCROW_WORKSPACE_HAS_NO_KEY_MESSAGE)) {
    return { kind: 'refused', text: ESCROW_KEY_MISSING_MESSAGE };
  }
  if (isEscrowConflict(error, ESCROW_INCORRECT_WORKSPACE_PUBLIC_KEY_MESSAGE)) {
    return { kind: 'refused', text: 'Something went wrong. Please try again.' };
  }
  if (isInvited && error.status === 410) return { kind: 'expired' };
  if (isInvited && error.status === 409) return { kind: 'already-activated' };
  if (!isInvited && error.status === 401) return { kind: 'session-expired' };
  return { kind: 'refused', text: error.data?.error || ACTIVATION_FAILED };
}

/** What the service also says to whoever sends the same activation a second time. */
const mayBeOwnDoing = (error: ApiError): boolean =>
  [401, 409, 410].includes(error.status as number) &&
  !isEscrowConflict(error, ESCROW_WORKSPACE_HAS_NO_KEY_MESSAGE) &&
  !isEscrowConflict(error, ESCROW_INCORRECT_WORKSPACE_PUBLIC_KEY_MESSAGE);

/**
 * Gives a member's account its first keys, and signs it in. `isUnsettled`: the same keys were sent before, and the answer
 * was lost.
 */
export const activateAccount =
  (
    { context, phrase, password, keys }: Activation,
    isUnsettled: boolean,
  ): AppThunk<Promise<ActivationOutcome>> =>
  async (dispatch) => {
    const { encryptedSeedPhrase, xpub, publicKey, hashedPassword } = keys;
    const finish = (answer: ActivationResult): ActivationOutcome => {
      const { userId, accessToken, domainEmail } = answer;
      dispatch(
        completeAuthSession({
          userId,
          mainAddress: domainEmail || context.email,
          isEnterpriseUser: true,
          encryptedSeedPhrase,
          xpub,
          password,
          accessToken,
        }),
      );
      analytics.logLogin({ userId });
      return { kind: 'activated' };
    };
    /** Null where the service holds no such keys. */
    const finishFormerAttempt = async (): Promise<ActivationOutcome | null> => {
      const fate = await dispatch(findSentPhrase(phrase, encryptedSeedPhrase));
      if (fate.kind === 'not-taken') return null;
      if (fate.kind === 'unknown') {
        return { kind: 'unsettled', text: describeIdentityError(fate.error) ?? OUTAGE_TEXT };
      }
      const { id, user, accessToken } = fate.answer;
      return finish({ userId: id || user?.id || '', domainEmail: user?.address ?? '', accessToken });
    };

    const former = isUnsettled ? await finishFormerAttempt() : null;
    if (former) return former;

    const device = { deviceId: await getDeviceId(), platform: getPlatform() };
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
    const attempt = await dispatch(
      inviteToken ? acceptInviteWithEscrow(inviteToken, sealFor) : activateMemberWithEscrow(context, sealFor),
    );
    if (attempt.kind === 'accepted') return finish(attempt.answer);
    if (attempt.kind === 'key-missing') return { kind: 'refused', text: ESCROW_KEY_MISSING_MESSAGE };

    const { error, isSent } = attempt;
    if (isOutage(error)) return { kind: isSent ? 'unsettled' : 'refused', text: OUTAGE_TEXT };
    // The network may have repeated the request by itself, and brought the second answer.
    const own = isSent && mayBeOwnDoing(error) ? await finishFormerAttempt() : null;
    return own ?? readRefusal(error, inviteToken !== undefined);
  };
