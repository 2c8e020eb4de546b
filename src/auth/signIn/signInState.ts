import type { ActivationContext } from '../invitations/checkInvitation';
import { LoginValidationSchema } from '../schemas';
import type { SignInMethod } from '../secondFactor';
import { getSecondsLeft, type Lockout } from './lockout';
import type { SignInFailure, SubmittingStep } from './signInFailure';

type FactorStep = Exclude<SubmittingStep, 'password'>;

/** The step on screen, with the state that only this step needs. */
export type SignInPage =
  | { step: 'account' }
  | { step: 'email'; error?: string }
  | { step: 'password' }
  | { step: 'method'; selected: SignInMethod }
  | { step: FactorStep; error?: string }
  | { step: 'locked'; method: SignInMethod }
  /** The service is checking an invitation. */
  | { step: 'invitation' }
  | { step: 'activation'; context: ActivationContext }
  /** `address`: the invited member's. */
  | { step: 'invite-expired'; address: string };

interface SignInState {
  page: SignInPage;
  username: string;
  /** Kept after the password step, because it is sent again with every second factor. */
  password: string;
  /** If it arrives while a second factor is on screen, the password step shows it later. */
  passwordError?: string;
  /** The second factors that the service accepts, in display order. */
  methods: readonly SignInMethod[];
  /** The user name for which the service refuses second factors, and for how long. */
  lockout: ({ username: string } & Lockout) | null;
  /** What the current request signs in with. */
  pending: 'password' | 'phrase' | null;
}

interface SignInStart {
  hasAccounts: boolean;
  username?: string;
  error?: string;
}

export type SignInAction =
  | ({ type: 'reset' } & SignInStart)
  | { type: 'anotherAccountChosen' }
  | { type: 'usernameChanged'; username: string }
  | { type: 'usernameSubmitted' }
  /** A password manager has filled in another account than the one asked for. */
  | { type: 'accountFilledIn'; username: string }
  | { type: 'passwordChanged'; password: string }
  | { type: 'methodSelected'; method: SignInMethod }
  | { type: 'methodConfirmed' }
  | { type: 'submitted'; password: string }
  | { type: 'phraseSubmitted' }
  /** The user edited a second factor. The step itself keeps the text. */
  | { type: 'factorEdited' }
  /** `password`: the one that was sent. The user may have changed the field since. */
  | { type: 'failed'; failure: SignInFailure; password: string }
  | { type: 'refused'; field: SubmittingStep; text: string }
  | { type: 'heldBack' }
  | { type: 'triedAgain' }
  | { type: 'invited' }
  | { type: 'invitationExpired'; address: string }
  | { type: 'activationStarted'; context: ActivationContext }
  | { type: 'wentBack'; hasAccounts: boolean };

const FACTOR_STEPS: Record<SignInMethod, FactorStep> = {
  code: 'code',
  backup_code: 'backup-code',
  phrase: 'phrase',
};

const METHODS: Record<FactorStep, SignInMethod> = {
  code: 'code',
  'backup-code': 'backup_code',
  phrase: 'phrase',
};

const LOGIN = /^[\w.-]+(@([a-z\d-]+\.)+[a-z]{2,})?$/i;

export function getUsernameError(username: string): string | undefined {
  const missing = LoginValidationSchema.validateField('username', { step: 'email', username });
  if (missing !== null) return missing;
  return LOGIN.test(username) ? undefined : 'Enter your username or your full work email';
}

export function startSignIn({ hasAccounts, username = '', error }: SignInStart): SignInState {
  return {
    page: hasAccounts && username === '' ? { step: 'account' } : { step: 'email', error },
    username,
    password: '',
    methods: ['code', 'phrase'],
    lockout: null,
    pending: null,
  };
}

export function isLockedOut({ lockout, username }: SignInState, now: number): boolean {
  return lockout !== null && lockout.username === username && getSecondsLeft(lockout, now) > 0;
}

/** The current attempt was for the former user name, so its state and its error are dropped. */
function withUsername(state: SignInState, username: string): SignInState {
  return { ...state, username, passwordError: undefined, pending: null };
}

/** The second factor that the current step asks for, or the first accepted one on any other step. */
function methodOf({ page, methods }: SignInState): SignInMethod {
  if (page.step === 'method') return page.selected;
  if (page.step === 'locked') return page.method;
  return page.step in METHODS ? METHODS[page.step as FactorStep] : (methods[0] ?? 'phrase');
}

function showRefusal(state: SignInState, field: SubmittingStep, text: string): SignInState {
  if (field === 'password') return { ...state, passwordError: text };
  // If the user has left the step, the error is dropped: the step opens without one next time.
  return state.page.step === field ? { ...state, page: { step: field, error: text } } : state;
}

function applyFailure(state: SignInState, failure: SignInFailure, password: string): SignInState {
  const settled: SignInState = { ...state, pending: null };
  switch (failure.kind) {
    case 'second-factor': {
      const [selected = 'phrase'] = failure.methods;
      return { ...settled, password, methods: failure.methods, page: { step: 'method', selected } };
    }
    case 'lockout': {
      const lockout = { username: state.username, since: failure.since, until: failure.until };
      return { ...settled, lockout, page: { step: 'locked', method: methodOf(state) } };
    }
    case 'message':
      return failure.field ? showRefusal(settled, failure.field, failure.text) : settled;
  }
}

/** On the first step the state stays as it is: there the screen closes the wizard. */
function goBack(state: SignInState, hasAccounts: boolean): SignInState {
  switch (state.page.step) {
    case 'code':
    case 'backup-code':
    case 'phrase':
    case 'locked':
      return { ...state, page: { step: 'method', selected: methodOf(state) } };
    case 'method':
      return { ...state, page: { step: 'password' } };
    case 'password':
      return { ...state, password: '', passwordError: undefined, page: { step: 'email' } };
    case 'activation':
      // The user has to type the one-time password again.
      return { ...state, password: '', page: { step: 'password' } };
    case 'invitation':
    case 'invite-expired':
      return { ...state, page: { step: 'email' } };
    case 'email':
      return hasAccounts ? { ...withUsername(state, ''), page: { step: 'account' } } : state;
    case 'account':
      return state;
  }
}

export function reduceSignIn(state: SignInState, action: SignInAction): SignInState {
  switch (action.type) {
    case 'reset':
      return startSignIn(action);
    case 'anotherAccountChosen':
      return { ...state, page: { step: 'email' } };
    case 'usernameChanged':
      return { ...withUsername(state, action.username), page: { step: 'email' } };
    case 'usernameSubmitted': {
      const error = getUsernameError(state.username);
      if (error !== undefined) return { ...state, page: { step: 'email', error } };
      return { ...state, passwordError: undefined, page: { step: 'password' } };
    }
    case 'accountFilledIn': {
      const isOther = action.username !== state.username && getUsernameError(action.username) === undefined;
      return isOther ? withUsername(state, action.username) : state;
    }
    case 'passwordChanged':
      return { ...state, password: action.password, passwordError: undefined };
    case 'methodSelected':
      return { ...state, page: { step: 'method', selected: action.method } };
    case 'methodConfirmed':
      return { ...state, page: { step: FACTOR_STEPS[methodOf(state)] } };
    case 'submitted':
      return withoutComplaint({
        ...state,
        password: action.password,
        passwordError: undefined,
        pending: 'password',
      });
    case 'phraseSubmitted':
      return withoutComplaint({ ...state, pending: 'phrase' });
    case 'factorEdited':
      return withoutComplaint(state);
    case 'failed':
      return applyFailure(state, action.failure, action.password);
    case 'refused':
      return showRefusal(state, action.field, action.text);
    case 'heldBack':
      return { ...state, page: { step: 'locked', method: methodOf(state) } };
    case 'triedAgain':
      return { ...state, lockout: null, page: { step: 'password' } };
    case 'invited':
      return { ...state, pending: null, page: { step: 'invitation' } };
    case 'invitationExpired':
      return { ...state, page: { step: 'invite-expired', address: action.address } };
    case 'activationStarted':
      return {
        ...withUsername(state, state.username),
        page: { step: 'activation', context: action.context },
      };
    case 'wentBack':
      // The buttons are free for another try. An answer to the earlier request is still applied if it comes first.
      return { ...goBack(state, action.hasAccounts), pending: null };
  }
}

/** Removes the error of the last try from the step. */
function withoutComplaint(state: SignInState): SignInState {
  const { page } = state;
  return 'error' in page && page.error ? { ...state, page: { ...page, error: undefined } } : state;
}
