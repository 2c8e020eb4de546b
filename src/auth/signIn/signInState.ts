import type { ActivationContext } from '../invitations/checkInvitation';
import { LoginValidationSchema } from '../schemas';
import type { SignInMethod } from '../secondFactor';
import { getSecondsLeft, type Lockout } from './lockout';
import type { SignInFailure, SubmittingStep } from './signInFailure';

type FactorStep = Exclude<SubmittingStep, 'password'>;

/** What is on screen, with what only that step knows. */
export type SignInPage =
  | { step: 'account' }
  | { step: 'email'; error?: string }
  | { step: 'password' }
  | { step: 'method'; selected: SignInMethod }
  | { step: FactorStep; error?: string }
  | { step: 'locked'; method: SignInMethod }
  /** An invitation is being looked at. */
  | { step: 'invitation' }
  | { step: 'activation'; context: ActivationContext }
  /** `address`: of whoever was invited. */
  | { step: 'invite-expired'; address: string };

export interface SignInState {
  page: SignInPage;
  username: string;
  /** Goes along with every second factor, so it outlives its step. */
  password: string;
  /** May come while a second factor is on screen, and then waits for the password's step. */
  passwordError?: string;
  /** What the service takes as a second factor, in display order. */
  methods: readonly SignInMethod[];
  /** How long second factors are refused, and whose. */
  lockout: ({ username: string } & Lockout) | null;
  /** What the request under way tries. */
  pending: 'password' | 'phrase' | null;
}

export interface SignInStart {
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
  /** Something in the field of a second factor, which the step keeps to itself. */
  | { type: 'factorEdited' }
  /** `password`: the one that was sent; the field may hold another by now. */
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

/** The user name of the attempt under way is gone, and so is whatever was known of its account. */
function withUsername(state: SignInState, username: string): SignInState {
  return { ...state, username, passwordError: undefined, pending: null };
}

/** The second factor that the step stands for; the first one where it stands for none. */
function methodOf({ page, methods }: SignInState): SignInMethod {
  if (page.step === 'method') return page.selected;
  if (page.step === 'locked') return page.method;
  return page.step in METHODS ? METHODS[page.step as FactorStep] : (methods[0] ?? 'phrase');
}

function showRefusal(state: SignInState, field: SubmittingStep, text: string): SignInState {
  if (field === 'password') return { ...state, passwordError: text };
  // Whoever has left the step starts it anew without a complaint.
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

/** Leaving the wizard from its first step is the screen's to do. */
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
      // The one-time password is typed anew.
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
      // Whoever has waited long enough may try again; an answer that comes before that still counts.
      return { ...goBack(state, action.hasAccounts), pending: null };
  }
}

/** What was wrong with the last try says nothing about the next one. */
function withoutComplaint(state: SignInState): SignInState {
  const { page } = state;
  return 'error' in page && page.error ? { ...state, page: { ...page, error: undefined } } : state;
}
