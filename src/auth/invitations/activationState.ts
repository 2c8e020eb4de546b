/*
 * Moves the activation through its three steps and keeps what was typed. Giving the password leads
 * to the information step, a phrase leads to the words, and going back undoes one step without
 * clearing any input.
 */
import type { MemberPhrase } from './memberPhrase';

type ActivationStep = 'activate-password' | 'activate-info' | 'activate-seed';

interface ActivationState {
  step: ActivationStep;
  password: string;
  confirmPassword: string;
  /** Null until the member has read what it is for. */
  phrase: MemberPhrase | null;
}

type ActivationAction =
  | { type: 'passwordChanged'; password: string }
  | { type: 'confirmPasswordChanged'; confirmPassword: string }
  | { type: 'passwordGiven' }
  | { type: 'phraseMade'; phrase: MemberPhrase }
  | { type: 'wentBack' };

export const initialActivationState: ActivationState = {
  step: 'activate-password',
  password: '',
  confirmPassword: '',
  phrase: null,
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
      // Phrase and step change together, so the step with the words is never entered without a
      // phrase to show.
      return { ...state, phrase: action.phrase, step: 'activate-seed' };
    case 'wentBack':
      // From activate-info and from activate-password alike this gives activate-password.
      return { ...state, step: state.step === 'activate-seed' ? 'activate-info' : 'activate-password' };
  }
}
