import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { SEED_SIGNATURE_ACTIONS, type SeedSignedBody, signSeedAction } from '@/accounts/keys';
import { ANEW, askAfterChange } from '@/api/anew';
import { isOutage } from '@/api/outage';
import { refreshAuthSession } from '@/api/session';
import type { ApiError } from '@/api/types';
import { pauseResetAccountPush } from '@/auth/signOut/deviceLogout';
import {
  clearWorkspaceDeletedScreenPending,
  markWorkspaceDeletedScreenPending,
} from '@/navigation/workspaceDeletedNotice';
import { waitPatiently } from '@/platform/patience';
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

/** After a request that may itself have waited for long. */
const LOST_ANSWER_PATIENCE_MS = 6000;

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

async function send(dispatch: AppDispatch, { mode, workspaceId }: DeletionWish, proof: SeedSignedBody) {
  const { scheduleDeleteWorkspace, deleteWorkspaceImmediately, destroyWorkspace } = enterpriseApi.endpoints;
  const untracked = { track: false } as const;
  if (mode === 'destroy') return dispatch(destroyWorkspace.initiate(proof, untracked));
  const endpoint = mode === 'delete' ? deleteWorkspaceImmediately : scheduleDeleteWorkspace;
  return dispatch(endpoint.initiate({ workspaceId, ...proof }, untracked));
}

/** Null where the service can't be reached, also when asked again. */
async function isSessionAlive(userId: string): Promise<boolean | null> {
  for (let tries = 0; tries < 3; tries += 1) {
    if (tries > 0) await pause(1000);
    const isAlive = await refreshAuthSession(userId).catch(() => null);
    if (isAlive !== null) return isAlive;
  }
  return null;
}

/**
 * For an answer that was lost, belongs to an outage or to a request that the network repeated: whether the service did it
 * all the same. The owner's session ends with the organisation, if it had not ended before.
 */
const hasHappened =
  (
    { mode, workspaceId, ownerUserId, asked }: DeletionWish,
    wasSessionAlive: boolean,
  ): AppThunk<Promise<boolean>> =>
  async (dispatch) => {
    if (wasSessionAlive) {
      const isAlive = await isSessionAlive(ownerUserId);
      if (isAlive !== true) return isAlive === false;
    }
    // Another account would be told of its own organisation.
    if (!asked.isCurrent()) return false;
    const read = () => dispatch(enterpriseApi.endpoints.getWorkspaces.initiate(undefined, ANEW));
    const { data } = await askAfterChange(asked, read);
    if (!data || !asked.isCurrent()) return false;
    const workspace = data.workspaces.find(({ id }) => id === workspaceId);
    return mode === 'schedule'
      ? Boolean(workspace?.deletionScheduledAt)
      : !workspace || Boolean(workspace.destroyingAt);
  };

interface RemovalPreparation {
  /** Only then can its end tell of the organisation's. */
  wasSessionAlive: boolean;
  takeBack: () => void;
}

/**
 * The next start of the signed-out application shows the notice, and no message reaches a phone whose account is gone.
 */
const prepareAccountRemoval =
  (userId: string): AppThunk<Promise<RemovalPreparation>> =>
  async (dispatch) => {
    markWorkspaceDeletedScreenPending();
    const wasSessionAlive = await waitPatiently(refreshAuthSession(userId).catch(() => false));
    const resumePush = await dispatch(pauseResetAccountPush({ userId, username: '' }));
    return {
      wasSessionAlive: wasSessionAlive === true,
      takeBack: () => {
        clearWorkspaceDeletedScreenPending();
        resumePush();
      },
    };
  };

/** Sends the request that the owner's phrase signs. What follows from it is the caller's. */
export const deleteOrganization =
  (wish: DeletionWish): AppThunk<Promise<DeletionOutcome>> =>
  async (dispatch, getState) => {
    const { mode, seed, workspaceId, ownerUserId, asked } = wish;
    const { xpub } = readOwnerSigningContext(getState());
    await pause(SPINNER_FIRST_MS);
    const check = checkOwnerSeedPhrase(seed, xpub);
    if (check !== 'ok') return { status: 'invalid-seed', check };

    const targetId = mode === 'destroy' ? ownerUserId : workspaceId;
    let proof: SeedSignedBody;
    try {
      proof = await signSeedAction({ seed, action: ACTIONS[mode], targetId });
    } catch (error) {
      return { status: 'failed', error };
    }
    if (!asked.isCurrent()) return { status: 'aborted', isSent: false };
    const removal = mode === 'schedule' ? undefined : await dispatch(prepareAccountRemoval(ownerUserId));
    if (!asked.isCurrent()) {
      removal?.takeBack();
      return { status: 'aborted', isSent: false };
    }

    const { error } = await send(dispatch, wish, proof);
    if (!error) return { status: 'done' };
    const wasSessionAlive = removal?.wasSessionAlive ?? false;
    const { status } = error as Partial<ApiError>;
    if (isOutage({ status }) || (status === 401 && wasSessionAlive)) {
      const asking = dispatch(hasHappened(wish, wasSessionAlive));
      if (await waitPatiently(asking, LOST_ANSWER_PATIENCE_MS)) return { status: 'done' };
    }
    removal?.takeBack();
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
