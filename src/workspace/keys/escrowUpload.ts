/*
 * Stores a workspace's public escrow key with the service, together with the owner's seed phrase
 * encrypted to it. `uploadOwnerWorkspaceEscrow` opens the phrase with the password, finds the
 * workspace, and gives `carryOut` a request to send and a way to ask whether it took effect.
 * `readUpload` turns the outcome into an end for the caller, and `finish` reads the profile again
 * before success is reported. These steps share `publicKey` and `ownCopy`, which the first
 * request's `send` fills in. Account and ownership are checked again between the steps, since
 * either can change during a wait.
 */
import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import {
  deriveWorkspaceEscrowWallet,
  escrowDerivePathFor,
  openSeedPhrase,
  SEED_SIGNATURE_ACTIONS,
  sealSeedForWorkspace,
  signSeedAction,
} from '@/accounts/keys';
import { selectIsWorkspaceOwner } from '@/accounts/userSelectors';
import { type ChangeEnd, carryOut, type KnownEnd, notSent, waitForEnd } from '@/api/changes';
import { ASK_SERVICE } from '@/api/freshAnswers';
import type { ApiError } from '@/api/types';
import { sealCurrentUserSeed } from '@/auth/invitations/sealCurrentUserSeed';
import { askProfile, readProfile } from '@/auth/readProfile';
import { userApi } from '@/auth/userApi';
import type { AppDispatch, AppThunk, StoreState } from '@/store/state';
import { ENTERPRISE_TAG, enterpriseApi } from '../enterpriseApi';
import {
  ENTERPRISE_ERROR_MESSAGE,
  getEnterpriseErrorMessage,
  getEnterpriseErrorStatus,
  getWorkspaceEscrowConflict,
  isBadSignatureError,
  isEnterprisePaymentRequiredError,
} from '../organization/serviceRefusals';
import type { WorkspaceEscrowUpload } from '../types';
import { getPrimaryWorkspace, selectPrimaryWorkspaceId } from '../workspaceEvents';
import { WORKSPACE_ESCROW_UPLOAD_ERRORS as TEXTS } from './escrowTexts';

/**
 * 'copy-failed' and 'refresh-failed' arise when the service already has the key: the owner's
 * encrypted phrase couldn't be added, or the profile couldn't be read again.
 */
type EscrowUploadReason =
  | 'missing-seed'
  | 'wrong-password'
  | 'missing-workspace'
  | 'bad-signature'
  | 'upload-failed'
  | 'copy-failed'
  | 'refresh-failed'
  | 'payment-required';

interface EscrowUploadFailure {
  reason: EscrowUploadReason;
  message: string;
}

/** "already-stored": the service had the organisation's key before. */
type EscrowUpload = 'uploaded' | 'already-stored';

/** "left" also if the key isn't missing, or the user isn't the owner. */
type EscrowUploadEnd = ChangeEnd<EscrowUpload, EscrowUploadFailure>;
export type KnownEscrowUploadEnd = KnownEnd<EscrowUpload, EscrowUploadFailure>;

const LEFT = { kind: 'left' } as const;
const SUBJECT = 'escrow key';

const fail = (reason: EscrowUploadReason, message: string): KnownEscrowUploadEnd => ({
  kind: 'failed',
  error: { reason, message },
});

/** Invited members can't activate their accounts until the owner has uploaded the key. */
export const shouldShowOwnerEscrowHint = (state: Pick<StoreState, 'user'>): boolean =>
  selectIsWorkspaceOwner(state) && !state.user.data?.escrowSeeds?.publicKey;

/** The public key to which members' seed phrases are encrypted, and the owner's own phrase encrypted to it. */
export async function buildWorkspaceEscrowUpload(
  seed: string,
  workspaceId: string,
): Promise<WorkspaceEscrowUpload> {
  const workspaceDerivePath = escrowDerivePathFor(workspaceId);
  const { publicKey } = deriveWorkspaceEscrowWallet(seed, workspaceDerivePath);
  const action = SEED_SIGNATURE_ACTIONS.WORKSPACE_ESCROW;
  return {
    workspacePublicKey: publicKey,
    workspaceDerivePath,
    encryptedByWorkspaceKeySeedPhrase: sealSeedForWorkspace(seed, publicKey),
    ...(await signSeedAction({ seed, action, targetId: workspaceId })),
  };
}

/**
 * Asks the service only if the store knows no primary workspace. Null stands both for a request
 * that gave no data and for an answer without a workspace; the caller reports either as
 * 'missing-workspace'.
 */
async function findWorkspaceId(dispatch: AppDispatch, state: StoreState): Promise<string | null> {
  const known = selectPrimaryWorkspaceId(state);
  if (known) return known;
  const { data } = await dispatch(enterpriseApi.endpoints.getWorkspaces.initiate(undefined, ASK_SERVICE));
  return getPrimaryWorkspace(data?.workspaces)?.id ?? null;
}

/**
 * The order decides the reason: payment is tested before the status, so a payment error never
 * counts as a bad signature. Of the rest, a 500 becomes 'upload-failed' and a 403 'bad-signature'.
 */
function describeRefusal(error: unknown): KnownEscrowUploadEnd {
  if (isEnterprisePaymentRequiredError(error)) {
    return fail('payment-required', getEnterpriseErrorMessage(error, TEXTS.uploadFailed));
  }
  if (getEnterpriseErrorStatus(error) !== 403) {
    return fail('upload-failed', getEnterpriseErrorMessage(error, TEXTS.uploadFailed));
  }
  // Only an error recognised as a bad signature gets the fixed text. For another 403 that text is
  // just the fallback.
  const isRejected = isBadSignatureError(error);
  return fail(
    'bad-signature',
    isRejected ? TEXTS.badSignature : getEnterpriseErrorMessage(error, TEXTS.badSignature),
  );
}

/** `begun` guards the account that was active when the owner tapped. */
export const uploadOwnerWorkspaceEscrow =
  (password: string, begun?: AccountGuard): AppThunk<Promise<EscrowUploadEnd>> =>
  async (dispatch, getState) => {
    // Taken before the first wait, so that a switch of account during any later step is noticed.
    const guard = begun ?? guardAccount(getState);
    const isSameOwner = () => guard.isCurrent() && selectIsWorkspaceOwner(getState());
    if (!guard.isCurrent() || !shouldShowOwnerEscrowHint(getState())) return LEFT;

    const { phrases } = getState().user;
    if (!phrases) return fail('missing-seed', TEXTS.missingSeed);
    const seed = openSeedPhrase(phrases, password);
    if (seed === null) return fail('wrong-password', TEXTS.decryptFailed);
    const workspaceId = await findWorkspaceId(dispatch, getState());
    // Checked before the missing id is reported, so a user who has switched accounts meanwhile
    // gets 'left' and no error about a workspace of the earlier account.
    if (!isSameOwner()) return LEFT;
    if (!workspaceId) return fail('missing-workspace', TEXTS.missingWorkspace);

    // Runs once the service is known to have the key. A failed reading of the profile therefore
    // gives 'refresh-failed', not 'upload-failed', and the members are invalidated in either case.
    const finish = async (answer: EscrowUpload): Promise<KnownEscrowUploadEnd> => {
      if (!isSameOwner()) return LEFT;
      const isRead = await dispatch(readProfile());
      if (!guard.isCurrent()) return LEFT;
      dispatch(enterpriseApi.util.invalidateTags([ENTERPRISE_TAG.MEMBERS]));
      // The service may have stored the key without the owner's encrypted phrase, and its answer was lost.
      if (getState().user.data?.escrowSeeds?.status === 'missing') void dispatch(sealCurrentUserSeed(seed));
      return isRead ? { kind: 'done', answer } : fail('refresh-failed', TEXTS.refreshFailed);
    };

    // Each call of `send` overwrites both, so later comparisons concern the latest upload that was
    // built.
    let publicKey = '';
    let ownCopy = '';
    /**
     * Whether this very request has stored the key. Each encryption of the phrase gives a different text, so only this
     * request can have sent the service's copy.
     */
    const hasOwnCopy = async () => {
      const ask = enterpriseApi.endpoints.getMemberEscrow.initiate(getState().user.data!.id, ASK_SERVICE);
      // Null means that the service couldn't be asked; a different or absent copy gives false.
      const { isSuccess, data } = await dispatch(ask);
      return isSuccess ? data.escrow?.encryptedByWorkspaceKeySeedPhrase === ownCopy : null;
    };
    // A profile without an escrow record becomes the status 'missing' with a null key, while a
    // profile that couldn't be read stays falsy. This keeps "no key" apart from "no answer".
    const askEscrow = async () => {
      const profile = await dispatch(askProfile());
      return profile && (profile.escrowSeeds ?? { publicKey: null, status: 'missing' });
    };

    /** Used if the service has the key but not the owner's own encrypted phrase. */
    const saveOwnerSeedCopy = async (): Promise<EscrowUploadEnd> => {
      if (!isSameOwner()) return LEFT;
      const copy = {
        workspacePublicKey: publicKey,
        encryptedByWorkspaceKeySeedPhrase: sealSeedForWorkspace(seed, publicKey),
      };
      const end = await carryOut({
        subjects: [SUBJECT],
        guard,
        send: () => dispatch(userApi.endpoints.updateUserEscrow.initiate(copy, { track: false })),
        // Asks for the status instead of the key: the key was there before this request, so
        // finding it would prove nothing.
        holds: async () => {
          const escrow = await askEscrow();
          return escrow && escrow.status === 'current';
        },
      });
      // A saved copy ends as 'uploaded' too, although the key itself was stored earlier.
      return readUpload(end, (error) => {
        const reason = isEnterprisePaymentRequiredError(error) ? 'payment-required' : 'copy-failed';
        return fail(reason, getEnterpriseErrorMessage(error, TEXTS.copyFailed));
      });
    };

    type Explain = (error?: ApiError) => EscrowUploadEnd | Promise<EscrowUploadEnd>;
    // An 'unknown' end is passed on at once, and its `known` promise later goes through the same
    // reading, with the same `explain`.
    const readUpload = async (
      end: ChangeEnd<{ success: boolean }>,
      explain: Explain,
    ): Promise<EscrowUploadEnd> => {
      if (end.kind === 'unknown') {
        // Reading the later end can start another request through `saveOwnerSeedCopy`, and so be
        // unknown again. `waitForEnd` is there because `known` must resolve to a known end.
        return { ...end, known: end.known.then((known) => waitForEnd(readUpload(known, explain))) };
      }
      if (end.kind === 'left') return LEFT;
      if (end.kind !== 'done') return explain(end.error);
      // `success: false` is a refusal without an error, so `explain` gets undefined. A missing
      // answer counts as stored.
      return end.answer?.success === false ? explain() : finish('uploaded');
    };

    const end = await carryOut({
      subjects: [SUBJECT],
      guard,
      // A signature expires after minutes, so it is made right before the request leaves.
      send: async () => {
        const upload = await buildWorkspaceEscrowUpload(seed, workspaceId).catch(() => null);
        // A failed derivation or signature ends here like a change of account while signing:
        // nothing is sent.
        if (!upload || !isSameOwner()) return notSent();
        // Kept before the request leaves, so that `holds` can compare them even if the answer is
        // lost.
        publicKey = upload.workspacePublicKey;
        ownCopy = upload.encryptedByWorkspaceKeySeedPhrase;
        const request = { workspaceId, ...upload };
        return dispatch(enterpriseApi.endpoints.updateWorkspaceEscrow.initiate(request, { track: false }));
      },
      holds: async (error) => {
        // After a conflict, a matching public key could come from an earlier request, so the
        // encrypted copy decides. Without a conflict, the matching key is enough.
        if (getWorkspaceEscrowConflict(error)) return hasOwnCopy();
        const escrow = await askEscrow();
        return escrow && escrow.publicKey === publicKey;
      },
      whenRepeated: [ENTERPRISE_ERROR_MESSAGE.ESCROW_ALREADY_SET],
    });
    if (!isSameOwner()) return LEFT;
    return readUpload(end, (error) => {
      // 'copy-missing' needs a second request, 'already-stored' counts as success, and everything
      // else is a refusal.
      const conflict = getWorkspaceEscrowConflict(error);
      if (conflict === 'copy-missing') return saveOwnerSeedCopy();
      return conflict === 'already-stored' ? finish('already-stored') : describeRefusal(error);
    });
  };
