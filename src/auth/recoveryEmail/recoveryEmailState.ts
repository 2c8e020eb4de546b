import type { RecoveryEmailRecord } from '../types';

export type RecoveryEmailPage =
  { step: 'email'; error?: string } | { step: 'code'; error?: string } | { step: 'manage' };

/** What has to wait for the account password, and then goes on by itself. */
export type ProtectedAction = 'send' | 'remove';
export type RecoveryEmailRequest = ProtectedAction | 'resend' | 'verify';

interface RecoveryEmailState {
  /** Null until the service has said where things stand. */
  page: RecoveryEmailPage | null;
  /** What stands in the field. */
  address: string;
  /** Where the last code of this screen went; empty before. */
  sentTo: string;
  code: string;
  /** The screen opened for an address that was waiting for its code: behind the code's step lies nothing. */
  isResumed: boolean;
  pendingAction: ProtectedAction | null;
  /** The newest one under way. */
  request: RecoveryEmailRequest | null;
}

type RecoveryEmailAction =
  | { type: 'statusRead'; record: RecoveryEmailRecord }
  | { type: 'statusDoubted' }
  | { type: 'addressChanged'; address: string }
  | { type: 'codeChanged'; code: string }
  | { type: 'requested'; request: RecoveryEmailRequest }
  | { type: 'ended'; request: RecoveryEmailRequest }
  | { type: 'codeSent'; address: string }
  | { type: 'refused'; step: 'email' | 'code'; text?: string }
  | { type: 'passwordAsked'; action: ProtectedAction }
  | { type: 'passwordSettled' }
  /** From the code or from the verified address back to the field. */
  | { type: 'addressEdited'; address: string }
  | { type: 'wentBack'; isChange: boolean };

export const initialRecoveryEmailState: RecoveryEmailState = {
  page: null,
  address: '',
  sentTo: '',
  code: '',
  isResumed: false,
  pendingAction: null,
  request: null,
};

function begin(state: RecoveryEmailState, { status, email }: RecoveryEmailRecord): RecoveryEmailState {
  if (status === 'verified') return { ...state, page: { step: 'manage' } };
  const isWaiting = status === 'not_verified' && Boolean(email);
  return isWaiting
    ? { ...state, isResumed: true, page: { step: 'code' } }
    : { ...state, page: { step: 'email' } };
}

/** Whether back leads to a step before, or out of the screen. */
export function hasStepBefore({ page, isResumed }: RecoveryEmailState, isChange: boolean): boolean {
  return (page?.step === 'code' && !isResumed) || (page?.step === 'email' && isChange);
}

function goBack(state: RecoveryEmailState, isChange: boolean): RecoveryEmailState {
  if (!hasStepBefore(state, isChange)) return state;
  if (state.page?.step === 'email') return { ...state, page: { step: 'manage' } };
  return { ...state, code: '', address: state.sentTo, page: { step: 'email' } };
}

export function reduceRecoveryEmail(
  state: RecoveryEmailState,
  action: RecoveryEmailAction,
): RecoveryEmailState {
  switch (action.type) {
    case 'statusRead':
      return state.page === null ? begin(state, action.record) : state;
    case 'statusDoubted':
      return { ...state, page: null };
    case 'addressChanged':
      return { ...state, address: action.address, page: { step: 'email' } };
    case 'codeChanged':
      return { ...state, code: action.code, page: { step: 'code' } };
    case 'requested':
      return { ...state, request: action.request };
    case 'ended':
      return state.request === action.request ? { ...state, request: null } : state;
    case 'codeSent':
      return { ...state, sentTo: action.address, code: '', page: { step: 'code' } };
    case 'refused': {
      const { step, text } = action;
      // Whoever has left the step gets no complaint about it.
      if (state.page?.step !== step) return state;
      return { ...state, code: '', page: { step, error: text } };
    }
    case 'passwordAsked':
      return { ...state, pendingAction: action.action };
    case 'passwordSettled':
      return { ...state, pendingAction: null };
    case 'addressEdited':
      return { ...state, address: action.address, code: '', page: { step: 'email' } };
    case 'wentBack':
      return goBack(state, action.isChange);
  }
}
