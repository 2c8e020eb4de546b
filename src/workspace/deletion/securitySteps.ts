/** The steps of the owner's security page. A typed seed phrase is forgotten with its step. */
type SecurityStep =
  /**
   * `restored`: after a restore, the date for which the deletion had been scheduled; null if nothing was restored. It
   * becomes '' once the organisation's record has no date either.
   */
  | { step: 'overview'; restored: string | null }
  | { step: 'choose'; immediately: boolean }
  | { step: 'confirm'; immediately: boolean; seed: string; error: string }
  | { step: 'destroy'; seed: string; error: string };

type SecurityStepAction =
  | { type: 'askToDelete' }
  | { type: 'askToDestroy' }
  | { type: 'chooseImmediately'; immediately: boolean }
  | { type: 'continue' }
  | { type: 'type'; seed: string }
  | { type: 'complain'; message: string }
  | { type: 'back' }
  /** Back to the overview, without anything typed. */
  | { type: 'reset' }
  | { type: 'restore'; deletionScheduledAt: string | null }
  /**
   * The record has no date of deletion any more. From now on it is trusted: a new deletion may be scheduled for the
   * same date.
   */
  | { type: 'confirmRestored' };

export const SECURITY_OVERVIEW_STEP: SecurityStep = { step: 'overview', restored: null };

const EMPTY_SEED = { seed: '', error: '' };

export function stepSecurity(state: SecurityStep, action: SecurityStepAction): SecurityStep {
  switch (action.type) {
    case 'askToDelete':
      return { step: 'choose', immediately: false };
    case 'askToDestroy':
      return { step: 'destroy', ...EMPTY_SEED };
    case 'chooseImmediately':
      return state.step === 'choose' ? { ...state, immediately: action.immediately } : state;
    case 'continue':
      return state.step === 'choose' ? { ...state, step: 'confirm', ...EMPTY_SEED } : state;
    case 'type':
      return 'seed' in state ? { ...state, seed: action.seed, error: '' } : state;
    case 'complain':
      return 'seed' in state ? { ...state, error: action.message } : state;
    case 'back':
      return state.step === 'confirm'
        ? { step: 'choose', immediately: state.immediately }
        : SECURITY_OVERVIEW_STEP;
    case 'reset':
      return SECURITY_OVERVIEW_STEP;
    case 'restore':
      return { step: 'overview', restored: action.deletionScheduledAt };
    case 'confirmRestored':
      return state.step === 'overview' && state.restored ? { ...state, restored: '' } : state;
  }
}
