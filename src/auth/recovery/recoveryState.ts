import { RECOVERY_FORM_ERRORS } from '@/accounts/loginIdentity';

export type RecoveryMethod = 'phrase' | 'email';

type RecoveryPage =
  | { step: 'method' | 'password' | 'email-warning' | 'email-password' }
  | { step: 'phrase' | 'email-code' | 'email-two-factor'; error?: string }
  | { step: 'email-seed-phrase' | 'email-own-seed-phrase' }
  | { step: 'success' };

export type RecoveryStep = RecoveryPage['step'];

export interface RecoveryState {
  page: RecoveryPage;
  selectedMethod: RecoveryMethod;
  /** The account's present phrase, as the user types it. */
  phrase: string;
  /** The digits typed so far, of the mailed code or the authenticator's. */
  code: string;
  /** The mailed code, kept while the user types the authenticator's. */
  heldCode: string;
  /** The token that the service gave for the mailed code; empty before. */
  resetToken: string;
  /** The password chosen after the mailed code; empty before. */
  newPassword: string;
  /** Made once, so that the user sees the same words after typing another mailed code. */
  generatedPhrase: string;
  ownPhrase: string;
  request: 'send' | 'verify' | null;
}

export type RecoveryAction =
  | { type: 'methodSelected'; method: RecoveryMethod }
  | { type: 'methodChosen' }
  | { type: 'phraseChanged'; phrase: string }
  | { type: 'phraseAccepted' }
  | { type: 'phraseRefused' }
  | { type: 'restored' }
  | { type: 'requested'; request: 'send' | 'verify' }
  | { type: 'answered'; request: 'send' | 'verify' }
  | { type: 'codeExpected' }
  | { type: 'codeChanged'; code: string }
  | { type: 'codeAccepted'; resetToken: string }
  | { type: 'codeRefused'; error?: string; isAnewNeeded?: boolean }
  | { type: 'twoFactorRequired'; emailCode: string }
  | { type: 'passwordChosen'; password: string; generatedPhrase: string }
  | { type: 'ownPhraseWanted' }
  | { type: 'ownPhraseGiven'; phrase: string }
  | { type: 'tokenRefused' }
  | { type: 'phrasePreferred' }
  | { type: 'wentBack' };

export function startRecovery({ isByEmail }: { isByEmail: boolean }): RecoveryState {
  return {
    page: { step: isByEmail ? 'email-warning' : 'method' },
    selectedMethod: isByEmail ? 'email' : 'phrase',
    phrase: '',
    code: '',
    heldCode: '',
    resetToken: '',
    newPassword: '',
    generatedPhrase: '',
    ownPhrase: '',
    request: null,
  };
}

/** The new phrase that the account gets when it is recovered by e-mail. */
export const getNewPhrase = ({ ownPhrase, generatedPhrase }: RecoveryState): string =>
  ownPhrase || generatedPhrase;

/** Drops everything typed or received during recovery by e-mail. */
const leaveEmail = (state: RecoveryState, page: RecoveryPage): RecoveryState => ({
  ...state,
  page,
  code: '',
  heldCode: '',
  resetToken: '',
  newPassword: '',
});

/** The step that the back button leads to. Steps without an entry close the screen, or ignore the button. */
const STEPS_BEFORE: Partial<Record<RecoveryStep, RecoveryStep>> = {
  phrase: 'method',
  password: 'phrase',
  'email-warning': 'method',
  'email-code': 'method',
  'email-password': 'method',
  'email-two-factor': 'email-code',
  'email-seed-phrase': 'email-password',
  'email-own-seed-phrase': 'email-seed-phrase',
};

function goBack(state: RecoveryState): RecoveryState {
  const step = STEPS_BEFORE[state.page.step];
  if (step === undefined) return state;
  if (step === 'method') return leaveEmail(state, { step });
  return { ...state, page: { step }, code: '' };
}

export function reduceRecovery(state: RecoveryState, action: RecoveryAction): RecoveryState {
  const go = (page: RecoveryPage, change: Partial<RecoveryState> = {}) => ({ ...state, ...change, page });
  switch (action.type) {
    case 'methodSelected':
      return { ...state, selectedMethod: action.method };
    case 'methodChosen':
      return go({ step: state.selectedMethod === 'phrase' ? 'phrase' : 'email-warning' });
    case 'phraseChanged':
      return go({ step: 'phrase' }, { phrase: action.phrase });
    case 'phraseAccepted':
      return go({ step: 'password' });
    case 'phraseRefused':
      return go({ step: 'phrase', error: RECOVERY_FORM_ERRORS.invalidSeedPhrase });
    case 'restored':
      return leaveEmail({ ...state, phrase: '' }, { step: 'success' });
    case 'requested':
      return { ...state, request: action.request };
    case 'answered':
      return state.request === action.request ? { ...state, request: null } : state;
    case 'codeExpected':
      // If the user has gone back meanwhile, the answer doesn't open the code's step.
      return state.page.step === 'email-warning' ? go({ step: 'email-code' }, { code: '' }) : state;
    case 'codeChanged':
      return go({ step: state.page.step }, { code: action.code });
    case 'codeAccepted': {
      const { resetToken } = action;
      const step = state.newPassword ? 'email-seed-phrase' : 'email-password';
      return go({ step }, { resetToken, code: '' });
    }
    case 'codeRefused': {
      const { error, isAnewNeeded } = action;
      const step =
        state.page.step === 'email-two-factor' && !isAnewNeeded ? 'email-two-factor' : 'email-code';
      return go({ step, error }, { code: '' });
    }
    case 'twoFactorRequired':
      return go({ step: 'email-two-factor' }, { heldCode: action.emailCode, code: '' });
    case 'passwordChosen': {
      const { password, generatedPhrase } = action;
      return go({ step: 'email-seed-phrase' }, { newPassword: password, generatedPhrase });
    }
    case 'ownPhraseWanted':
      return go({ step: 'email-own-seed-phrase' });
    case 'ownPhraseGiven':
      return go({ step: 'email-seed-phrase' }, { ownPhrase: action.phrase });
    case 'tokenRefused': {
      const error = 'Verification expired. Request a new code';
      return go({ step: 'email-code', error }, { resetToken: '', code: '' });
    }
    case 'phrasePreferred':
      return leaveEmail({ ...state, selectedMethod: 'phrase' }, { step: 'phrase' });
    case 'wentBack':
      return goBack(state);
  }
}
