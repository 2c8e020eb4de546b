import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { SEED_SIGNATURE_ACTIONS, type SeedSignedBody, signSeedAction } from '@/accounts/keys';
import { ANEW, askAfterChange } from '@/api/anew';
import { type ChangeEnd, carryOut, type KnownEnd, notSent } from '@/api/changes';
import { refreshAuthSession } from '@/api/session';
import { pauseResetAccountPush } from '@/auth/signOut/deviceLogout';
import {
  clearWorkspaceDeletedScreenPending,
  markWorkspaceDeletedScreenPending,
} from '@/navigation/workspaceDeletedNotice';
import { waitPatiently } from '@/platform/patience';
import type { AppDispatch, AppThunk } from '@/store/state';
import { enterpriseApi } from '../enterpriseApi';
import { getEnterpriseErrorStatus } from '../organization/failures';
import { checkOwnerSeedPhrase, readOwnerSigningContext, type SeedCheck } from './deletionState';
import { followUnheardEnd, isSessionAlive } from './unheardEnd';

/** How an organisation ends: at the end of what is paid, at once, or at once with all accounts of this device. */
export type DeletionMode = 'schedule' | 'delete' | 'destroy';

export type DeletionOutcome =
  | KnownOutcome
  /** The answer was lost, and the service can't be asked yet. */
  | { status: 'unknown'; known: Promise<KnownOutcome> };

export type KnownOutcome =
  | { status: 'invalid-seed'; check: Exclude<SeedCheck, 'ok'> }
  | { status: 'failed'; error: unknown }
  /** The account changed. */
  | { status: 'aborted'; isSent: boolean }
  /** `finish` is called once the accounts that have to leave have left. */
  | { status: 'done'; finish: () => void };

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

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

async function send(dispatch: AppDispatch, { mode, workspaceId }: DeletionWish, proof: SeedSignedBody) {
  const { scheduleDeleteWorkspace, deleteWorkspaceImmediately, destroyWorkspace } = enterpriseApi.endpoints;
  const untracked = { track: false } as const;
  if (mode === 'destroy') return dispatch(destroyWorkspace.initiate(proof, untracked));
  const endpoint = mode === 'delete' ? deleteWorkspaceImmediately : scheduleDeleteWorkspace;
  return dispatch(endpoint.initiate({ workspaceId, ...proof }, untracked));
}

/**
 * Whether the service has done it. The owner's session ends with the organisation: where it was alive before the request,
 * that tells. Else the organisation itself does, while its owner is on screen.
 */
const askWhetherDone =
  (
    { mode, workspaceId, ownerUserId, asked }: DeletionWish,
    wasSessionAlive: boolean,
  ): AppThunk<Promise<boolean | null>> =>
  async (dispatch) => {
    if (wasSessionAlive) {
      const isAlive = await isSessionAlive(ownerUserId);
      return isAlive === null ? null : !isAlive;
    }
    if (!asked.isCurrent()) return false;
    const read = () => dispatch(enterpriseApi.endpoints.getWorkspaces.initiate(undefined, ANEW));
    const { data, isSuccess, error } = await askAfterChange(asked, read);
    // A session that was over before the request has brought nothing about.
    if (!isSuccess) return getEnterpriseErrorStatus(error) === 401 ? false : null;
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

    if (!asked.isCurrent()) return { status: 'aborted', isSent: false };
    const removal = mode === 'schedule' ? undefined : await dispatch(prepareAccountRemoval(ownerUserId));
    if (!asked.isCurrent()) {
      removal?.takeBack();
      return { status: 'aborted', isSent: false };
    }

    const wasSessionAlive = removal?.wasSessionAlive ?? false;
    const stopFollowing =
      mode !== 'schedule' && wasSessionAlive ? followUnheardEnd({ ownerUserId, mode }) : undefined;
    const targetId = mode === 'destroy' ? ownerUserId : workspaceId;
    const end = await carryOut<unknown>({
      subjects: ['organization'],
      // The end of an organisation concerns this device also when another account is on screen by then.
      guard: { isCurrent: () => true },
      send: async () => {
        // A signature lasts for minutes: it is made when the request may leave. Its failure might quote the phrase.
        const proof = await signSeedAction({ seed, action: ACTIONS[mode], targetId }).catch(() => null);
        return proof ? send(dispatch, wish, proof) : notSent();
      },
      holds: () => dispatch(askWhetherDone(wish, wasSessionAlive)),
      whenRepeated: mode === 'schedule' ? [409] : wasSessionAlive ? [401, 409] : [],
    });
    const read = (known: KnownEnd): KnownOutcome => {
      if (known.kind === 'done') return { status: 'done', finish: () => stopFollowing?.(true) };
      stopFollowing?.(known.kind === 'failed');
      if (known.kind === 'failed') removal?.takeBack();
      return known.kind === 'failed' && asked.isCurrent()
        ? { status: 'failed', error: known.error }
        : { status: 'aborted', isSent: true };
    };
    return end.kind === 'unknown' ? { status: 'unknown', known: end.known.then(read) } : read(end);
  };

export const restoreOrganization =
  (workspaceId: string): AppThunk<Promise<ChangeEnd>> =>
  (dispatch, getState) =>
    carryOut<unknown>({
      subjects: ['organization'],
      send: () => dispatch(enterpriseApi.endpoints.restoreWorkspace.initiate(workspaceId, { track: false })),
      holds: async () => {
        const read = () => dispatch(enterpriseApi.endpoints.getWorkspaces.initiate(undefined, ANEW));
        const { data, isSuccess } = await askAfterChange(guardAccount(getState), read);
        if (!isSuccess) return null;
        return data.workspaces.some(
          ({ id, deletionScheduledAt }) => id === workspaceId && !deletionScheduledAt,
        );
      },
    });
