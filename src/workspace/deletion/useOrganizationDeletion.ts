/*
 * Runs the owner's delete, destroy and restore actions and turns each outcome into toasts and a
 * StepResult that tells the page where to go. A submit function checks the owner, guards the
 * active account and passes through alone, submit and conclude, while explain words the refusals.
 * Destroying takes two calls: checkDestroySeed returns the owner's id, and submitDestroy needs
 * that id after the last question. An outcome that comes late is still concluded, though the page
 * has already been told to close.
 */
import { useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { expectSessionEnd } from '@/accounts/sessionMarks';
import { userSelectors } from '@/accounts/userSelectors';
import { waitForEnd } from '@/api/changes';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { openWorkspaceDeletedScreen } from '@/navigation/navigationRef';
import { useAppDispatch } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast, showInfoToast, showSuccessToast } from '@/ui/toasts';
import { isEnterprisePaymentRequiredError } from '../organization/serviceRefusals';
import {
  type DeletionMode,
  deleteOrganization,
  type KnownDeletionEnd,
  restoreOrganization,
} from './deletion';
import {
  checkOwnerSeedPhrase,
  readOwnerSigningContext,
  resolveRestoreWorkspaceError,
  resolveSeedSignedRequestError,
} from './deletionState';
import {
  RESTORE_SUCCESS,
  SECURITY_ERRORS,
  SECURITY_TOASTS,
  SEED_ERRORS,
  SEED_SIGNATURE_REFUSED,
} from './deletionTexts';

export type StepResult =
  /** Shown under the seed phrase, which stays in its field. */
  | { type: 'seed-error'; message: string }
  /** Return to the overview. */
  | { type: 'close' }
  /** The account was signed out and another screen is open. */
  | { type: 'left' }
  | { type: 'stay' };

/**
 * A scheduled deletion counts as 'delete' too; only the wish passed on tells the two apart.
 */
type Busy = 'delete' | 'destroy' | 'restore' | null;

const STAY: StepResult = { type: 'stay' };
const CLOSE: StepResult = { type: 'close' };

/**
 * Each pair holds the text for a general failure, then the one for a 409. The satisfies clause
 * makes a new deletion mode fail to compile until it has both.
 */
const FAILED_TEXTS = {
  schedule: [SECURITY_ERRORS.deleteFailed, SECURITY_TOASTS.alreadyScheduled],
  delete: [SECURITY_ERRORS.deleteFailed, SECURITY_TOASTS.alreadyDeleting],
  destroy: [SECURITY_ERRORS.destroyFailed, SECURITY_TOASTS.alreadyDeleting],
} as const satisfies Record<DeletionMode, readonly [failed: string, conflict: string]>;

/** Completes "We can't tell yet whether …". */
const WHETHER = {
  schedule: 'the deletion was scheduled',
  delete: 'the organization was deleted',
  destroy: 'the organization was deleted',
  restore: 'the organization was restored',
} as const;

interface DeletionSources {
  /**
   * While it is null, deleting and restoring are refused. Destroying goes ahead, since that
   * request is signed for the owner's user id and doesn't use this one.
   */
  workspaceId: string | null;
  /** Called if the organisation's record may be outdated. */
  onStale: () => void;
}

/** Deletes and restores the organisation for the owner's security page, one action at a time. */
export function useOrganizationDeletion({ workspaceId, onStale }: DeletionSources) {
  const dispatch = useAppDispatch();
  const { getState } = useStore<StoreState>();
  const [busy, setBusy] = useState<Busy>(null);
  // A ref and not the busy state, because it changes at once: a second tap before the next render
  // already sees it.
  const isUnderWay = useRef(false);

  // Callers test isUnderWay first, with no await between the test and this call, so two actions
  // can't both get through. The finally block frees the page even if the work throws.
  async function alone<Result>(kind: Busy, work: () => Promise<Result>): Promise<Result> {
    isUnderWay.current = true;
    setBusy(kind);
    try {
      return await work();
    } finally {
      isUnderWay.current = false;
      setBusy(null);
    }
  }

  const explain = (mode: DeletionMode, error: unknown): StepResult => {
    const [failed, conflict] = FAILED_TEXTS[mode];
    switch (resolveSeedSignedRequestError(error)) {
      case 'bad-signature':
        return { type: 'seed-error', message: SEED_SIGNATURE_REFUSED };
      // Stays on the step without a toast or a new read of the record.
      case 'payment-required':
        return STAY;
      case 'conflict':
        showErrorToast(conflict);
        onStale();
        return CLOSE;
      case 'not-found':
        showErrorToast(failed);
        onStale();
        return CLOSE;
      case 'failed':
        showErrorToast(failed);
        // The deletion may have begun even so, or the session may be over: read the record again.
        onStale();
        return STAY;
    }
  };

  const leave = (): StepResult => {
    // Read from the store at this moment, after the sign-out, so it tells whether another account
    // is still signed in.
    openWorkspaceDeletedScreen(userSelectors.isAuthenticated(getState()));
    return { type: 'left' };
  };

  const conclude = async (mode: DeletionMode, end: KnownDeletionEnd): Promise<StepResult> => {
    if (end.kind === 'failed') {
      const { error } = end;
      if (error.kind === 'refused') return explain(mode, error.error);
      if (error.kind === 'invalid-seed') return { type: 'seed-error', message: SEED_ERRORS[error.check] };
      // Only account-changed gets here. It returns no result of its own and falls through to the
      // next check, which closes the page.
      showErrorToast(SECURITY_TOASTS.accountChanged);
    }
    // Besides account-changed this catches the end 'left', which closes without a message because
    // the refusal belongs to an account no longer active.
    if (end.kind !== 'done') return CLOSE;
    // Returns without calling the answer: a scheduled deletion signs nobody out and has no stored
    // request to clear.
    if (mode === 'schedule') {
      showSuccessToast(SECURITY_TOASTS.scheduled);
      return CLOSE;
    }
    showSuccessToast(SECURITY_TOASTS.deleted);
    // The answer does the sign-out and resolves with true if the account on screen was among those
    // removed. With false, another account is on screen and the page merely closes.
    return (await end.answer?.()) ? leave() : CLOSE;
  };

  /** If the outcome isn't known, the page closes at once, and the accounts are signed out later, when it is. */
  const submit = (
    mode: DeletionMode,
    seed: string,
    ownerUserId: string,
    asked: AccountGuard,
  ): Promise<StepResult> =>
    new Promise((resolve) => {
      // When the outcome is late, resolve(CLOSE) comes first and ends the busy state while this
      // work goes on. The later resolve then has no effect, but conclude still shows its toasts,
      // signs out and may open the deleted screen.
      const work = async () => {
        const wish = { mode, seed, ownerUserId, asked, workspaceId: workspaceId ?? '' };
        const end = await waitForEnd(dispatch(deleteOrganization(wish)), (say) => {
          showInfoToast(say(WHETHER[mode]));
          resolve(CLOSE);
        });
        resolve(await conclude(mode, end));
      };
      // Deleting at once ends the owner's session on the service, so that end is announced as
      // expected around the whole work. A scheduled deletion leaves the session alive and needs no
      // such wrapping.
      void (mode === 'schedule' ? work() : expectSessionEnd(ownerUserId, work));
    });

  const refuseUnready = (): StepResult => {
    showErrorToast(SECURITY_ERRORS.missingWorkspace);
    return STAY;
  };

  const submitDelete = useStableCallback(async (seed: string, immediately: boolean): Promise<StepResult> => {
    if (isUnderWay.current) return STAY;
    const { isOwner, userId } = readOwnerSigningContext(getState());
    if (!isOwner || !userId || !workspaceId) return refuseUnready();
    // Taken before anything is awaited, so it stands for the account that confirmed.
    // deleteOrganization checks it again right before sending and gives up if another account has
    // become active.
    const asked = guardAccount(getState);
    if (!immediately) return alone('delete', () => submit('schedule', seed, userId, asked));
    return alone('delete', () => submit('delete', seed, userId, asked));
  });

  /** Checks the phrase before the last question. */
  const checkDestroySeed = (seed: string): { result: StepResult } | { ownerUserId: string } => {
    const { isOwner, userId, xpub } = readOwnerSigningContext(getState());
    if (!isOwner || !userId) return { result: refuseUnready() };
    const check = checkOwnerSeedPhrase(seed, xpub);
    if (check !== 'ok') return { result: { type: 'seed-error', message: SEED_ERRORS[check] } };
    // Handed back so that submitDestroy can compare it with the account active after the last
    // question.
    return { ownerUserId: userId };
  };

  const submitDestroy = useStableCallback(async (seed: string, ownerUserId: string): Promise<StepResult> => {
    if (isUnderWay.current) return STAY;
    const { isOwner, userId } = readOwnerSigningContext(getState());
    // The account may have been switched while the question was open. If the phrase was checked
    // for user A and B is active now, the ids differ and nothing is sent.
    if (!isOwner || userId !== ownerUserId) {
      showErrorToast(SECURITY_TOASTS.accountChanged);
      return CLOSE;
    }
    const asked = guardAccount(getState);
    return alone('destroy', () => submit('destroy', seed, ownerUserId, asked));
  });

  const explainRestoration = (error: ApiError) => {
    const failure = resolveRestoreWorkspaceError(error);
    // A success toast although the request failed: with no deletion planned, the organisation is
    // already active.
    if (failure === 'not-scheduled') showSuccessToast(SECURITY_TOASTS.alreadyActive);
    else if (failure === 'unavailable') showErrorToast(SECURITY_TOASTS.restoreUnavailable);
    else if (!isEnterprisePaymentRequiredError(error)) showErrorToast(SECURITY_ERRORS.restoreFailed);
    // The three recognised failures show that the record on screen is outdated. An unrecognised
    // one leads to a new read only if it was an outage.
    if (failure !== 'failed' || isOutage(error)) onStale();
  };

  /** True if the organisation is active again. */
  const restore = useStableCallback(async (): Promise<boolean> => {
    if (isUnderWay.current) return false;
    if (!workspaceId) {
      showErrorToast(SECURITY_ERRORS.missingWorkspace);
      return false;
    }
    let isLate = false;
    // The busy state covers the restore request itself, not the wait for a late outcome that
    // follows.
    const restoration = alone('restore', () => dispatch(restoreOrganization(workspaceId)));
    const end = await waitForEnd(restoration, (say) => {
      isLate = true;
      showInfoToast(say(WHETHER.restore));
    });
    // A late failure is explained as well, but only a late success gets a toast here; one in time
    // is told by the returned true.
    if (end.kind === 'failed') explainRestoration(end.error);
    // The user may have left the page, which shows the success.
    if (end.kind === 'done' && isLate) showSuccessToast(RESTORE_SUCCESS.title);
    return end.kind === 'done';
  });

  return { busy, submitDelete, checkDestroySeed, submitDestroy, restore };
}
