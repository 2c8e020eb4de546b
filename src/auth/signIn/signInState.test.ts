/*
 * Plays lists of actions through the sign-in reducer and checks the page, the kept password and
 * the lockout that result. The longer lists extend the shorter ones, from the password step to the
 * choice of a method and on to the code step. Times are plain numbers given as arguments, so
 * neither a clock nor a store is needed.
 */
import { expect, test } from 'vitest';
import { getUsernameError, isLockedOut, reduceSignIn, type SignInAction, startSignIn } from './signInState';

/**
 * `reduce` also passes an index and the array. The reducer takes two parameters and ignores them;
 * a third one would receive the index.
 */
const play = (...actions: SignInAction[]) =>
  actions.reduce(reduceSignIn, startSignIn({ hasAccounts: false }));

const back: SignInAction = { type: 'wentBack', hasAccounts: false };
const askForFactor: SignInAction = {
  type: 'failed',
  failure: { kind: 'second-factor', methods: ['code', 'backup_code', 'phrase'] },
  password: 'secret',
};
/**
 * The spaces are typed on purpose: `submitted` carries the trimmed password, which replaces the
 * text of the field.
 */
const toPassword: SignInAction[] = [
  { type: 'usernameChanged', username: 'carol' },
  { type: 'usernameSubmitted' },
  { type: 'passwordChanged', password: ' secret ' },
];
const toMethod: SignInAction[] = [...toPassword, { type: 'submitted', password: 'secret' }, askForFactor];
/**
 * Confirming names no method: the page already has `code` selected, the first one in the failure's
 * list.
 */
const toCode: SignInAction[] = [...toMethod, { type: 'methodConfirmed' }];
const refuseCode: SignInAction = {
  type: 'failed',
  failure: { kind: 'message', text: 'Invalid 2FA code', field: 'code' },
  password: 'secret',
};
const lockOut: SignInAction = {
  type: 'failed',
  failure: { kind: 'lockout', since: 0, until: 5000 },
  password: 'secret',
};

test.each([
  ['', 'This field cannot be empty'],
  ['alice', undefined],
  ['a_b.c-1', undefined],
  ['mia@acme.example', undefined],
  ['alice@', 'Enter your username or your full work email'],
  ['mia@acme', 'Enter your username or your full work email'],
  ['two words', 'Enter your username or your full work email'],
])('the user name "%s": %s', (username, error) => {
  expect(getUsernameError(username)).toBe(error);
  const { page } = play({ type: 'usernameChanged', username }, { type: 'usernameSubmitted' });
  expect(page).toEqual(error ? { step: 'email', error } : { step: 'password' });
});

test('the wizard begins with the accounts on the device, unless a name is given', () => {
  expect(startSignIn({ hasAccounts: true }).page.step).toBe('account');
  expect(startSignIn({ hasAccounts: true, username: 'bob' }).page.step).toBe('email');
});

test('going back passes every step, and clears what was typed', () => {
  let state = play(...toCode);
  const steps = [state.page.step];
  for (let step = 0; step < 4; step += 1) {
    state = reduceSignIn(state, { type: 'wentBack', hasAccounts: true });
    steps.push(state.page.step);
    // The password has to survive until the password step, and is cleared on leaving it for the
    // email step. The user name goes one step later.
    if (state.page.step === 'password') expect(state.password).toBe('secret');
  }
  expect(steps).toEqual(['code', 'method', 'password', 'email', 'account']);
  expect(state).toMatchObject({ username: '', password: '' });
});

test('the error of a refused code disappears with the next try, and shows on no other step', () => {
  const refused = play(...toCode, refuseCode);
  expect(refused).toMatchObject({ pending: null, page: { step: 'code', error: 'Invalid 2FA code' } });
  const again = reduceSignIn(refused, { type: 'submitted', password: 'secret' });
  expect(again).toMatchObject({ pending: 'password', page: { error: undefined } });
  // Going back has already left the code step, so the late refusal finds another page and its text
  // is dropped.
  expect(play(...toCode, back, refuseCode).page).toEqual({ step: 'method', selected: 'code' });
});

test('an error disappears as soon as the field is edited', () => {
  // `toEqual` ignores keys that are undefined. The reducer leaves `error: undefined` here, so a
  // strict comparison would fail.
  expect(play(...toCode, refuseCode, { type: 'factorEdited' }).page).toEqual({ step: 'code' });
});

test('an error about the password waits until its step is shown', () => {
  const failure = { kind: 'message', text: 'Incorrect password', field: 'password' } as const;
  const state = play(...toCode, { type: 'failed', failure, password: 'secret' });
  expect(state).toMatchObject({ passwordError: 'Incorrect password', page: { step: 'code' } });
  expect(reduceSignIn(state, { type: 'passwordChanged', password: 'x' }).passwordError).toBeUndefined();
});

test('a late request for a second factor restores the password that was sent', () => {
  // Going back empties the password but does not stop the answer from being applied. Without the
  // password in the failure, the next factor would be sent with an empty one.
  const state = play(...toPassword, { type: 'submitted', password: 'secret' }, back, askForFactor);
  expect(state).toMatchObject({ password: 'secret', page: { step: 'method', selected: 'code' } });
});

test('a lockout applies only to its user name, until it ends', () => {
  const locked = play(...toCode, lockOut);
  expect(locked.page).toEqual({ step: 'locked', method: 'code' });
  // The end itself is already free: at 5000 no time is left, while one millisecond earlier still
  // counts as locked.
  expect([isLockedOut(locked, 4999), isLockedOut(locked, 5000)]).toEqual([true, false]);

  const elsewhere = reduceSignIn(locked, back);
  expect(elsewhere.page).toEqual({ step: 'method', selected: 'code' });
  // Going back keeps the lockout, so a new try can be held back on the same page, again with
  // `code`.
  expect(reduceSignIn(elsewhere, { type: 'heldBack' }).page).toEqual({ step: 'locked', method: 'code' });
  // The lockout was stored for "carol", so another name is free even at time 0.
  expect(isLockedOut({ ...elsewhere, username: 'alice' }, 0)).toBe(false);

  const again = reduceSignIn(locked, { type: 'triedAgain' });
  // The password is kept, so the user can send it again without typing it.
  expect(again).toMatchObject({ lockout: null, password: 'secret', page: { step: 'password' } });
});
