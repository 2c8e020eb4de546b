/*
 * Turns a workspace record, the user state, a typed seed phrase or a refused request into one of a
 * few named outcomes, which the deletion flow and its page branch on. A phrase is checked in two
 * steps: readOwnerSigningContext finds the xpub of the active account, then checkOwnerSeedPhrase
 * compares the phrase with it. Nothing here sends a request or changes state.
 */
import { isSeedForXpub, isValidSeedPhrase } from '@/accounts/keys';
import { selectIsWorkspaceOwner, selectWorkspaceAccess } from '@/accounts/userSelectors';
import type { StoreState } from '@/store/state';
import { formatWorkspaceDate, readDate } from '../organization/dates';
import {
  ENTERPRISE_ERROR_MESSAGE,
  getEnterpriseErrorStatus,
  getEnterpriseRawErrorMessage,
  isBadSignatureError,
} from '../organization/serviceRefusals';
import type { WorkspaceRecord } from '../types';

export type WorkspaceDeletionState = 'active' | 'scheduled' | 'deleting';

export function getWorkspaceDeletionState(
  workspace: WorkspaceRecord | null | undefined,
  now = Date.now(),
): WorkspaceDeletionState {
  if (workspace?.destroyingAt) return 'deleting';
  if (!workspace?.deletionScheduledAt) return 'active';
  const end = readDate(workspace.deletionScheduledAt);
  // The end itself already counts as deleting: with an end of 1000 and now at 1000, 1000 <= 1000
  // holds. If readDate yields nothing, the state stays scheduled.
  return end && end.getTime() <= now ? 'deleting' : 'scheduled';
}

export const formatWorkspaceDeletionAccessUntil = (deletionScheduledAt: string | null | undefined): string =>
  formatWorkspaceDate(deletionScheduledAt) ?? '';

export type SeedCheck = 'ok' | 'empty' | 'invalid' | 'mismatch' | 'unverifiable';

/**
 * The first failing check decides, so a mistyped phrase is reported as invalid even when no xpub
 * is known to compare it with.
 */
export function checkOwnerSeedPhrase(seed: string, xpub: string | null): SeedCheck {
  if (seed.trim() === '') return 'empty';
  if (!isValidSeedPhrase(seed)) return 'invalid';
  if (!xpub) return 'unverifiable';
  return isSeedForXpub(seed, xpub) ? 'ok' : 'mismatch';
}

interface OwnerSigningContext {
  isOwner: boolean;
  /** Null until the active account's profile is loaded. */
  userId: string | null;
  xpub: string | null;
}

export function readOwnerSigningContext(state: Pick<StoreState, 'user'>): OwnerSigningContext {
  const { data, xpub } = state.user;
  // While the profile is pending, data is ignored, so userId is null and only the xpub kept beside
  // it can be used.
  const profile = selectWorkspaceAccess(state).isProfilePending ? null : data;
  return {
    isOwner: selectIsWorkspaceOwner(state),
    userId: profile?.id ?? null,
    xpub: profile?.xpub || xpub || null,
  };
}

type SeedSignedRequestFailure = 'bad-signature' | 'payment-required' | 'not-found' | 'conflict' | 'failed';

const OUTCOMES = new Map<unknown, SeedSignedRequestFailure>([
  [402, 'payment-required'],
  [404, 'not-found'],
  [409, 'conflict'],
]);

export function resolveSeedSignedRequestError(error: unknown): SeedSignedRequestFailure {
  // Comes before the status lookup, so a bad signature keeps its own outcome whatever its status.
  // A status outside the map, such as 500, ends as failed.
  if (isBadSignatureError(error)) return 'bad-signature';
  return OUTCOMES.get(getEnterpriseErrorStatus(error)) ?? 'failed';
}

type RestoreFailure = 'not-scheduled' | 'unavailable' | 'not-found' | 'failed';

export function resolveRestoreWorkspaceError(error: unknown): RestoreFailure {
  const status = getEnterpriseErrorStatus(error);
  const message = getEnterpriseRawErrorMessage(error);
  const { WORKSPACE_NO_DELETION_PLANNED, WORKSPACE_RESTORE_UNAVAILABLE } = ENTERPRISE_ERROR_MESSAGE;
  if (status === 404) return 'not-found';
  // A 409 has two meanings here that only the message tells apart; with another message it ends as
  // failed.
  if (status === 409 && message === WORKSPACE_NO_DELETION_PLANNED) return 'not-scheduled';
  return status === 409 && message === WORKSPACE_RESTORE_UNAVAILABLE ? 'unavailable' : 'failed';
}
