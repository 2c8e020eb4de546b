import type { RegistrationResult } from './registerAccount';

/** In display order, which the progress bar uses too. */
export const SignUpStep = {
  PersonalInfo: 0,
  Email: 1,
  Password: 2,
  Information: 3,
  SeedPhrase: 4,
  OwnSeedPhrase: 5,
  RecoveryEmail: 6,
  RecoveryVerify: 7,
  Success: 8,
} as const;
export type SignUpStep = (typeof SignUpStep)[keyof typeof SignUpStep];

const STEP_COUNT = Object.keys(SignUpStep).length;

type Steps = typeof SignUpStep;
/** In these steps the account exists, so the user can't go back. */
type StepOfAccount = Steps['RecoveryEmail' | 'RecoveryVerify' | 'Success'];

type SignUpPage =
  { step: StepOfAccount; registration: RegistrationResult } | { step: Exclude<SignUpStep, StepOfAccount> };

interface SignUpState {
  page: SignUpPage;
  firstName: string;
  /** The complete new address; before it is given, what the user has typed of it. */
  email: string;
  password: string;
  confirmPassword: string;
  /** Made once, so that the user sees the same words after going back. */
  generatedPhrase: string;
  ownPhrase: string;
}

type SignUpAction =
  | { type: 'nameGiven'; firstName: string }
  | { type: 'emailChanged'; email: string }
  | { type: 'emailGiven'; email: string }
  | { type: 'passwordChanged'; password: string }
  | { type: 'confirmPasswordChanged'; confirmPassword: string }
  | { type: 'passwordGiven' }
  | { type: 'phraseMade'; phrase: string }
  | { type: 'ownPhraseWanted' }
  | { type: 'ownPhraseGiven'; phrase: string }
  | { type: 'registered'; registration: RegistrationResult }
  | { type: 'stepped'; step: StepOfAccount }
  | { type: 'wentBack' };

export const initialSignUpState: SignUpState = {
  page: { step: SignUpStep.PersonalInfo },
  firstName: '',
  email: '',
  password: '',
  confirmPassword: '',
  generatedPhrase: '',
  ownPhrase: '',
};

/** The phrase that the account is created with. */
export const getPhrase = ({ ownPhrase, generatedPhrase }: SignUpState): string =>
  ownPhrase || generatedPhrase;

/** The step for an own phrase shows the same progress as the step that offers a new one. */
export function getProgress({ page }: SignUpState): number {
  const step = page.step === SignUpStep.OwnSeedPhrase ? SignUpStep.SeedPhrase : page.step;
  return (step + 1) / STEP_COUNT;
}

/** The step that the back button leads to. */
const STEPS_BEFORE: Partial<Record<SignUpStep, Exclude<SignUpStep, StepOfAccount>>> = {
  [SignUpStep.Email]: SignUpStep.PersonalInfo,
  [SignUpStep.Password]: SignUpStep.Email,
  [SignUpStep.Information]: SignUpStep.Password,
  [SignUpStep.SeedPhrase]: SignUpStep.Information,
  [SignUpStep.OwnSeedPhrase]: SignUpStep.SeedPhrase,
};

export function reduceSignUp(state: SignUpState, action: SignUpAction): SignUpState {
  switch (action.type) {
    case 'nameGiven':
      return { ...state, firstName: action.firstName, page: { step: SignUpStep.Email } };
    case 'emailChanged':
      return { ...state, email: action.email };
    case 'emailGiven':
      return { ...state, email: action.email, page: { step: SignUpStep.Password } };
    case 'passwordChanged':
      return { ...state, password: action.password };
    case 'confirmPasswordChanged':
      return { ...state, confirmPassword: action.confirmPassword };
    case 'passwordGiven':
      return { ...state, page: { step: SignUpStep.Information } };
    case 'phraseMade':
      return { ...state, generatedPhrase: action.phrase, page: { step: SignUpStep.SeedPhrase } };
    case 'ownPhraseWanted':
      return { ...state, page: { step: SignUpStep.OwnSeedPhrase } };
    case 'ownPhraseGiven':
      return { ...state, ownPhrase: action.phrase, page: { step: SignUpStep.SeedPhrase } };
    case 'registered': {
      const { registration } = action;
      const step = registration.account ? SignUpStep.RecoveryEmail : SignUpStep.Success;
      return { ...state, page: { step, registration } };
    }
    case 'stepped':
      return 'registration' in state.page ? { ...state, page: { ...state.page, step: action.step } } : state;
    case 'wentBack': {
      const step = STEPS_BEFORE[state.page.step];
      return step === undefined ? state : { ...state, page: { step } };
    }
  }
}
