import type { RecoveryEmailRecord } from '../types';

export type RecoveryEmailPage =
  { step: 'email'; error?: string } | { step: 'code'; error?: string } | { step: 'manage' };

/** An action that needs the account password. It continues when the user has given it. */
export type ProtectedAction = 'send' | 'remove';
export type RecoveryEmailRequest = ProtectedAction | 'resend' | 'verify';

interface RecoveryEmailState {
  /** Null until the service has sent the status. */
  page: RecoveryEmailPage | null;
  /** The text of the address field. */
  address: string;
  /** The address to which this screen last had a code mailed; empty before. */
  sentTo: string;
  code: string;
  /**
   * The screen opened with the step for the code, because an address was waiting for it. The back button closes the
   * screen.
   */
  isResumed: boolean;
  pendingAction: ProtectedAction | null;
  /** The latest request that is still running. */
  request: RecoveryEmailRequest | null;
}

/** The status that was read because another device may have changed it. */
interface FollowedStatus {
  present: RecoveryEmailRecord;
  /** The status and `sentTo` when it was asked for. */
  former: RecoveryEmailRecord | undefined;
  sentTo: string;
}

type RecoveryEmailAction =
  | { type: 'statusRead'; record: RecoveryEmailRecord }
  | { type: 'statusDoubted' }
  | ({ type: 'statusFollowed' } & FollowedStatus)
  | { type: 'addressChanged'; address: string }
  | { type: 'codeChanged'; code: string }
  | { type: 'requested'; request: RecoveryEmailRequest }
  | { type: 'ended'; request: RecoveryEmailRequest }
  | { type: 'codeSent'; address: string }
  | { type: 'refused'; step: 'email' | 'code'; text?: string }
  | { type: 'passwordAsked'; action: ProtectedAction }
  | { type: 'passwordSettled' }
  /** The user went back from the code or the verified address to the address field. */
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
    ? { ...state, sentTo: '', isResumed: true, page: { step: 'code' } }
    : { ...state, page: { step: 'email' } };
}

/** True if the back button leads to an earlier step, false if it closes the screen. */
export function hasStepBefore({ page, isResumed }: RecoveryEmailState, isChange: boolean): boolean {
  return (page?.step === 'code' && !isResumed) || (page?.step === 'email' && isChange);
}

/** An address that the user is typing stays, whatever another device has done. */
function followStatus(
  state: RecoveryEmailState,
  { present, former, sentTo }: FollowedStatus,
): RecoveryEmailState {
  const { page, address, request } = state;
  const isChanged = present.status !== former?.status;
  const chooseAgain = { ...state, code: '', page: null };
  const isIdle = page?.step === 'manage' || (page?.step === 'email' && address === '');
  if (isIdle) return isChanged ? chooseAgain : state;
  // This screen's own request tells more.
  if (page?.step !== 'code' || request !== null || state.sentTo !== sentTo) return state;
  // The newest code may have gone to another address.
  if (present.status === 'not_verified') return sentTo ? { ...state, sentTo: present.email ?? '' } : state;
  // Once the address is proved or deleted, no code is valid.
  const isOver = isChanged || present.email === (sentTo || former?.email);
  return isOver ? chooseAgain : state;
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
    case 'statusFollowed':
      return followStatus(state, action);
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
      // The user has left the step, so its error isn't shown.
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
