type ActivationStep = 'activate-password' | 'activate-info' | 'activate-seed';

interface ActivationState {
  step: ActivationStep;
  password: string;
  confirmPassword: string;
  /** Made once, so that the user sees the same words after going back. */
  phrase: string;
}

type ActivationAction =
  | { type: 'passwordChanged'; password: string }
  | { type: 'confirmPasswordChanged'; confirmPassword: string }
  | { type: 'passwordGiven' }
  | { type: 'phraseMade'; phrase: string }
  | { type: 'wentBack' };

export const initialActivationState: ActivationState = {
  step: 'activate-password',
  password: '',
  confirmPassword: '',
  phrase: '',
};

export function reduceActivation(state: ActivationState, action: ActivationAction): ActivationState {
  switch (action.type) {
    case 'passwordChanged':
      return { ...state, password: action.password };
    case 'confirmPasswordChanged':
      return { ...state, confirmPassword: action.confirmPassword };
    case 'passwordGiven':
      return { ...state, step: 'activate-info' };
    case 'phraseMade':
      return { ...state, phrase: action.phrase, step: 'activate-seed' };
    case 'wentBack':
      return { ...state, step: state.step === 'activate-seed' ? 'activate-info' : 'activate-password' };
  }
}
