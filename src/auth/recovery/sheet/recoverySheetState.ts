/*
 * Holds the state of the recovery sheet as a pure reducer, from the choice of a method through
 * phrase and password to success. Each page carries just the data of its own step, so an error or
 * a pending mark disappears with the step. The phrase lies outside the page because the request
 * needs it at the password step. An answer counts only if its `opening` is still the present one.
 */
import { RECOVERY_FORM_ERRORS } from '@/accounts/loginIdentity';
import type { KnownEnd } from '@/api/changes';
import { isPhraseWrong } from '../recoverWithPhrase';
import type { RecoveryMethod } from '../recoveryState';

type RecoverySheetPage =
  | { step: 'method'; selected: RecoveryMethod }
  | { step: 'phrase'; error?: string }
  | { step: 'password'; isPending: boolean }
  | { step: 'success' };

interface RecoverySheetState {
  page: RecoverySheetPage;
  /**
   * As typed. It survives a refusal so that the user can correct it, and is emptied on success and
   * at each start.
   */
  phrase: string;
  /** Counts how often the sheet was opened, so that a late answer doesn't change a sheet opened since. */
  opening: number;
}

export type RecoverySheetAction =
  | { type: 'started'; hasRecoveryEmail: boolean }
  | { type: 'methodSelected'; method: RecoveryMethod }
  | { type: 'phraseChosen' }
  | { type: 'phraseChanged'; phrase: string }
  | { type: 'phraseRefused'; error: string }
  | { type: 'phraseAccepted' }
  | { type: 'submitted' }
  | { type: 'answered'; opening: number; end: KnownEnd };

export function startRecovery({ hasRecoveryEmail }: { hasRecoveryEmail: boolean }): RecoverySheetState {
  return {
    page: hasRecoveryEmail ? { step: 'method', selected: 'phrase' } : { step: 'phrase' },
    phrase: '',
    opening: 0,
  };
}

/**
 * Success drops the phrase, which is no longer needed. A wrong phrase leads back to its field with
 * an error.
 */
function applyEnd(state: RecoverySheetState, end: KnownEnd): RecoverySheetState {
  if (end.kind === 'done') return { ...state, phrase: '', page: { step: 'success' } };
  if (end.kind === 'failed' && isPhraseWrong(end.error)) {
    return { ...state, page: { step: 'phrase', error: RECOVERY_FORM_ERRORS.invalidSeedPhrase } };
  }
  // The password step stays open and is released, so that the user can submit again.
  return { ...state, page: { step: 'password', isPending: false } };
}

export function reduceRecoverySheet(
  state: RecoverySheetState,
  action: RecoverySheetAction,
): RecoverySheetState {
  switch (action.type) {
    case 'started':
      // `opening` must follow the spread, which would otherwise set it back to 0: from 3 it goes
      // to 4.
      return { ...startRecovery(action), opening: state.opening + 1 };
    case 'methodSelected':
      return { ...state, page: { step: 'method', selected: action.method } };
    case 'phraseChosen':
      return { ...state, page: { step: 'phrase' } };
    case 'phraseChanged':
      // The new page has no `error`, so any edit clears the last refusal.
      return { ...state, phrase: action.phrase, page: { step: 'phrase' } };
    case 'phraseRefused':
      return { ...state, page: { step: 'phrase', error: action.error } };
    case 'phraseAccepted':
      return { ...state, page: { step: 'password', isPending: false } };
    case 'submitted':
      return { ...state, page: { step: 'password', isPending: true } };
    case 'answered':
      // For a mismatch the same object is returned, so React sees no change.
      return action.opening === state.opening ? applyEnd(state, action.end) : state;
  }
}
