/** The owner's way through the security page. A typed phrase lives no longer than its step. */
export type SecurityStep =
  /**
   * `restored`: the date at which an organisation would have gone that has just been brought back; empty once its record
   * has no date either.
   */
  | { step: 'overview'; restored: string | null }
  | { step: 'choose'; immediately: boolean }
  | { step: 'confirm'; immediately: boolean; seed: string; error: string }
  | { step: 'destroy'; seed: string; error: string };

export type SecurityStepAction =
  | { type: 'askToDelete' }
  | { type: 'askToDestroy' }
  | { type: 'chooseImmediately'; immediately: boolean }
  | { type: 'continue' }
  | { type: 'type'; seed: string }
  | { type: 'complain'; message: string }
  | { type: 'back' }
  /** Whatever was begun is over. */
  | { type: 'reset' }
  | { type: 'restore'; deletionScheduledAt: string | null }
  /** From now on the record alone is right: deleted again, the organisation may have the same date. */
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
