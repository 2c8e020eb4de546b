import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { SEED_SIGNATURE_ACTIONS, type SeedSignedBody, signSeedAction } from '@/accounts/keys';
import { type ChangeEnd, carryOut, type KnownEnd, notSent, readEnd } from '@/api/changes';
import { ASK_SERVICE, askAfterChange } from '@/api/freshAnswers';
import type { ApiError } from '@/api/types';
import { pauseResetAccountPush } from '@/auth/signOut/deviceLogout';
import {
  clearWorkspaceDeletedScreenPending,
  markWorkspaceDeletedScreenPending,
} from '@/navigation/workspaceDeletedNotice';
import { REQUEST_TIMEOUT_MS } from '@/platform/exchange';
import { withTimeLimit } from '@/platform/timeLimit';
import type { AppDispatch, AppThunk } from '@/store/state';
import { enterpriseApi } from '../enterpriseApi';
import { ENTERPRISE_ERROR_MESSAGE } from '../organization/serviceRefusals';
import type { WorkspaceRecord } from '../types';
import { checkOwnerSeedPhrase, readOwnerSigningContext, type SeedCheck } from './deletionState';
import { signOutAfterDeletion } from './teardown';
import { followUnansweredDeletion, isSessionAlive } from './unansweredDeletion';

/**
 * `schedule`: deleted at the end of the paid period; `delete`: at once; `destroy`: at once, and all accounts of this
 * device are signed out.
 */
export type DeletionMode = 'schedule' | 'delete' | 'destroy';

type DeletionFailure =
  | { kind: 'invalid-seed'; check: Exclude<SeedCheck, 'ok'> }
  /** Another account became active before the request was sent. */
  | { kind: 'account-changed' }
  | { kind: 'refused'; error: ApiError };

/** Signs out the accounts concerned. Resolves with whether the account on screen was among them. */
type SignOut = () => Promise<boolean>;

/** After a success the caller tells the user, then calls the answer. */
type DeletionEnd = ChangeEnd<SignOut, DeletionFailure>;
export type KnownDeletionEnd = KnownEnd<SignOut, DeletionFailure>;

const fail = (error: DeletionFailure): KnownDeletionEnd => ({ kind: 'failed', error });

interface DeletionWish {
  mode: DeletionMode;
  seed: string;
  workspaceId: string;
  ownerUserId: string;
  /** Guards the account that was active when the owner confirmed. */
  asked: AccountGuard;
}

const ACTIONS = {
  schedule: SEED_SIGNATURE_ACTIONS.WORKSPACE_SCHEDULE_DELETION,
  delete: SEED_SIGNATURE_ACTIONS.WORKSPACE_DELETE,
  destroy: SEED_SIGNATURE_ACTIONS.ENTERPRISE_ACCOUNT_DESTROY,
} as const;

/** Deriving keys blocks the thread: lets the spinner appear first. */
const SPINNER_FIRST_MS = 50;

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

async function send(dispatch: AppDispatch, { mode, workspaceId }: DeletionWish, proof: SeedSignedBody) {
  const { scheduleDeleteWorkspace, deleteWorkspaceImmediately, destroyWorkspace } = enterpriseApi.endpoints;
  const untracked = { track: false } as const;
  if (mode === 'destroy') return dispatch(destroyWorkspace.initiate(proof, untracked));
  const endpoint = mode === 'delete' ? deleteWorkspaceImmediately : scheduleDeleteWorkspace;
  return dispatch(endpoint.initiate({ workspaceId, ...proof }, untracked));
}

/**
 * Whether the service has ended the organisation, asked after a lost answer. A scheduled end is in the record. Deleting
 * at once ends the owner's session, which was alive right before the request.
 */
const askWhetherDone =
  ({ mode, workspaceId, ownerUserId, asked }: DeletionWish): AppThunk<Promise<boolean | null>> =>
  async (dispatch) => {
    if (mode !== 'schedule') {
      const isAlive = await isSessionAlive(ownerUserId);
      return isAlive === null ? null : !isAlive;
    }
    if (!asked.isCurrent()) return false;
    const workspaces = await dispatch(askWorkspaces());
    return (
      workspaces?.some(({ id, deletionScheduledAt }) => id === workspaceId && deletionScheduledAt) ?? null
    );
  };

/** Null if the service doesn't answer. */
const askWorkspaces =
  (): AppThunk<Promise<readonly WorkspaceRecord[] | null>> => async (dispatch, getState) => {
    const read = () => dispatch(enterpriseApi.endpoints.getWorkspaces.initiate(undefined, ASK_SERVICE));
    const { data, isSuccess } = await askAfterChange(guardAccount(getState), read);
    return isSuccess ? data.workspaces : null;
  };

/**
 * Stores the notice for the next start, and pauses push messages for an account that is about to go. Returns a function
 * that undoes both.
 */
const prepareAccountRemoval =
  (userId: string): AppThunk<Promise<() => void>> =>
  async (dispatch) => {
    markWorkspaceDeletedScreenPending();
    const resumePush = await dispatch(pauseResetAccountPush({ userId, username: '' }));
    return () => {
      clearWorkspaceDeletedScreenPending();
      resumePush();
    };
  };

/** Sends the request, signed with the owner's seed phrase. */
export const deleteOrganization =
  (wish: DeletionWish): AppThunk<Promise<DeletionEnd>> =>
  async (dispatch, getState) => {
    const { mode, seed, workspaceId, ownerUserId, asked } = wish;
    const { xpub } = readOwnerSigningContext(getState());
    await pause(SPINNER_FIRST_MS);
    const check = checkOwnerSeedPhrase(seed, xpub);
    if (check !== 'ok') return fail({ kind: 'invalid-seed', check });

    if (!asked.isCurrent()) return fail({ kind: 'account-changed' });
    // Without a live session right before the request, a lost answer couldn't be made up for.
    const isAlive =
      mode === 'schedule' || (await withTimeLimit(isSessionAlive(ownerUserId), REQUEST_TIMEOUT_MS));
    if (!isAlive) return fail({ kind: 'refused', error: notSent().error });
    const takeBack = mode === 'schedule' ? undefined : await dispatch(prepareAccountRemoval(ownerUserId));
    if (!asked.isCurrent()) {
      takeBack?.();
      return fail({ kind: 'account-changed' });
    }

    const stopFollowing = mode === 'schedule' ? undefined : followUnansweredDeletion({ ownerUserId, mode });
    const targetId = mode === 'destroy' ? ownerUserId : workspaceId;
    const end = await carryOut<unknown>({
      subjects: ['organization'],
      // The answer matters to this device even if another account is active by then.
      guard: { isCurrent: () => true },
      send: async () => {
        // A signature expires after minutes, so it is made right before the request leaves. Its error is dropped, as it
        // might contain the phrase.
        const proof = await signSeedAction({ seed, action: ACTIONS[mode], targetId }).catch(() => null);
        return proof ? send(dispatch, wish, proof) : notSent();
      },
      holds: () => dispatch(askWhetherDone(wish)),
      whenRepeated: mode === 'schedule' ? [409] : [401, 409],
    });
    const signOut: SignOut = async () => {
      const hasLeft = mode !== 'schedule' && (await dispatch(signOutAfterDeletion({ mode, ownerUserId })));
      stopFollowing?.(true);
      return hasLeft;
    };
    return readEnd(end, (known): KnownDeletionEnd => {
      if (known.kind === 'done') return { kind: 'done', answer: signOut };
      stopFollowing?.(known.kind === 'failed');
      if (known.kind !== 'failed') return known;
      takeBack?.();
      return asked.isCurrent() ? fail({ kind: 'refused', error: known.error }) : { kind: 'left' };
    });
  };

export const restoreOrganization =
  (workspaceId: string): AppThunk<Promise<ChangeEnd>> =>
  (dispatch) =>
    carryOut<unknown>({
      subjects: ['organization'],
      send: () => dispatch(enterpriseApi.endpoints.restoreWorkspace.initiate(workspaceId, { track: false })),
      holds: async () => {
        const workspaces = await dispatch(askWorkspaces());
        const isActive = ({ id, deletionScheduledAt }: WorkspaceRecord) =>
          id === workspaceId && !deletionScheduledAt;
        return workspaces?.some(isActive) ?? null;
      },
      whenRepeated: [ENTERPRISE_ERROR_MESSAGE.WORKSPACE_NO_DELETION_PLANNED],
    });
