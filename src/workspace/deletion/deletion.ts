import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { findAccount } from '@/accounts/accountList';
import { SEED_SIGNATURE_ACTIONS, type SeedSignedBody, signSeedAction } from '@/accounts/keys';
import { ANEW } from '@/api/anew';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { pauseResetAccountPush } from '@/auth/signOut/deviceLogout';
import {
  clearWorkspaceDeletedScreenPending,
  markWorkspaceDeletedScreenPending,
} from '@/navigation/workspaceDeletedNotice';
import type { AppDispatch, AppThunk } from '@/store/state';
import { enterpriseApi } from '../enterpriseApi';
import { checkOwnerSeedPhrase, readOwnerSigningContext, type SeedCheck } from './deletionState';

/** How an organisation ends: at the end of what is paid, at once, or at once with all accounts of this device. */
export type DeletionMode = 'schedule' | 'delete' | 'destroy';

export type DeletionOutcome =
  | { status: 'invalid-seed'; check: Exclude<SeedCheck, 'ok'> }
  | { status: 'failed'; error: unknown }
  /** The account changed. */
  | { status: 'aborted'; isSent: boolean }
  | { status: 'done' };

interface DeletionWish {
  mode: DeletionMode;
  seed: string;
  workspaceId: string;
  ownerUserId: string;
  /** Of the account that the owner asked from. */
  asked: AccountGuard;
}

const ACTIONS = {
  schedule: SEED_SIGNATURE_ACTIONS.WORKSPACE_SCHEDULE_DELETION,
  delete: SEED_SIGNATURE_ACTIONS.WORKSPACE_DELETE,
  destroy: SEED_SIGNATURE_ACTIONS.ENTERPRISE_ACCOUNT_DESTROY,
} as const;

/** Deriving keys holds the screen up: its spinner comes first. */
const SPINNER_FIRST_MS = 50;

async function send(dispatch: AppDispatch, { mode, workspaceId }: DeletionWish, proof: SeedSignedBody) {
  const { scheduleDeleteWorkspace, deleteWorkspaceImmediately, destroyWorkspace } = enterpriseApi.endpoints;
  const untracked = { track: false } as const;
  if (mode === 'destroy') return dispatch(destroyWorkspace.initiate(proof, untracked));
  const endpoint = mode === 'delete' ? deleteWorkspaceImmediately : scheduleDeleteWorkspace;
  return dispatch(endpoint.initiate({ workspaceId, ...proof }, untracked));
}

/**
 * For an answer that was lost or belongs to an outage: whether the service did it all the same. The owner's session ends
 * with the organisation; whoever asks after that has left the device.
 */
const hasHappened =
  ({ mode, workspaceId, ownerUserId }: DeletionWish): AppThunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const { data } = await dispatch(enterpriseApi.endpoints.getWorkspaces.initiate(undefined, ANEW));
    const workspace = data?.workspaces.find(({ id }) => id === workspaceId);
    if (mode === 'schedule') return Boolean(workspace?.deletionScheduledAt);
    if (data) return !workspace || Boolean(workspace.destroyingAt);
    return findAccount(getState().user.accounts, ownerUserId) === undefined;
  };

/**
 * The next start of the signed-out application shows the notice, and no message reaches a phone whose account is gone. Gives
 * the way back.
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

/** Sends the request that the owner's phrase signs. What follows from it is the caller's. */
export const deleteOrganization =
  (wish: DeletionWish): AppThunk<Promise<DeletionOutcome>> =>
  async (dispatch, getState) => {
    const { mode, seed, workspaceId, ownerUserId, asked } = wish;
    const check = checkOwnerSeedPhrase(seed, readOwnerSigningContext(getState()).xpub);
    if (check !== 'ok') return { status: 'invalid-seed', check };

    await new Promise((resolve) => setTimeout(resolve, SPINNER_FIRST_MS));
    const targetId = mode === 'destroy' ? ownerUserId : workspaceId;
    let proof: SeedSignedBody;
    try {
      proof = await signSeedAction({ seed, action: ACTIONS[mode], targetId });
    } catch (error) {
      return { status: 'failed', error };
    }
    if (!asked.isCurrent()) return { status: 'aborted', isSent: false };
    const takeBack = mode === 'schedule' ? undefined : await dispatch(prepareAccountRemoval(ownerUserId));
    if (!asked.isCurrent()) {
      takeBack?.();
      return { status: 'aborted', isSent: false };
    }

    const { error } = await send(dispatch, wish, proof);
    if (!error) return { status: 'done' };
    const isUnknown = isOutage(error as Partial<ApiError>);
    if (isUnknown && (await dispatch(hasHappened(wish)))) return { status: 'done' };
    takeBack?.();
    return asked.isCurrent() ? { status: 'failed', error } : { status: 'aborted', isSent: true };
  };

/** Null when the organisation is back; the guard tells whether that still concerns the account on screen. */
export const restoreOrganization =
  (workspaceId: string): AppThunk<Promise<{ error?: unknown; isCurrent: boolean }>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { error } = await dispatch(
      enterpriseApi.endpoints.restoreWorkspace.initiate(workspaceId, { track: false }),
    );
    return { error, isCurrent: guard.isCurrent() };
  };
