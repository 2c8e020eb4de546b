/** Where a change of two-factor sign-in is, from the switch to its end. */
type TwoFactorState =
  | { step: 'idle' }
  /** The account password is asked for. */
  | { step: 'gate'; wish: boolean }
  | { step: 'waiting' }
  /** The key is on screen, or the code that the authenticator makes of it is asked for. */
  | { step: 'secret' | 'code'; secret: string }
  | { step: 'removing' };

export type TwoFactorAction =
  | { type: 'flipped'; wish: boolean }
  | { type: 'proved' }
  | { type: 'secretReceived'; secret: string }
  | { type: 'codeAsked' }
  | { type: 'secretAsked' }
  /** What the service holds of the account is another than when the key was made. */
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

/** The switch goes ahead of the service only while the user has a say in it. */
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
