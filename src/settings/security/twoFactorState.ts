/** The steps of turning two-factor sign-in on or off. */
type TwoFactorState =
  | { step: 'idle' }
  /** Asks for the account password. */
  | { step: 'gate'; wish: boolean }
  | { step: 'waiting' }
  /** `secret` shows the key, `code` asks for a code that the authenticator makes from it. */
  | { step: 'secret' | 'code'; secret: string }
  | { step: 'removing' };

export type TwoFactorAction =
  | { type: 'flipped'; wish: boolean }
  | { type: 'proved' }
  | { type: 'secretReceived'; secret: string }
  | { type: 'codeAsked' }
  | { type: 'secretAsked' }
  /** The profile has changed since the key was made, which may have become invalid. */
  | { type: 'profileChanged' }
  | { type: 'ended' };

export const IDLE: TwoFactorState = { step: 'idle' };

export function reduceTwoFactor(state: TwoFactorState, action: TwoFactorAction): TwoFactorState {
  switch (action.type) {
    case 'flipped':
      return state.step === 'idle' ? { step: 'gate', wish: action.wish } : state;
    case 'proved':
      if (state.step !== 'gate') return state;
      return { step: state.wish ? 'waiting' : 'removing' };
    case 'secretReceived':
      return state.step === 'waiting' ? { step: 'secret', secret: action.secret } : state;
    case 'codeAsked':
      return state.step === 'secret' ? { ...state, step: 'code' } : state;
    case 'secretAsked':
      return state.step === 'code' ? { ...state, step: 'secret' } : state;
    case 'profileChanged':
      return 'secret' in state ? { ...state, secret: '' } : state;
    case 'ended':
      return IDLE;
  }
}

/** Shows the user's choice while a step needs the user, else what the service has. */
export function isSwitchOn(state: TwoFactorState, isRequired: boolean): boolean {
  switch (state.step) {
    case 'gate':
      return state.wish;
    case 'waiting':
    case 'secret':
      return true;
    case 'code':
    case 'removing':
      return false;
    case 'idle':
      return isRequired;
  }
}
