/*
 * Plays lists of actions through the recovery reducer and checks the page and the values that
 * remain. No screen or service is involved, so an answer is simply an action.
 */
import { expect, test } from 'vitest';
import { getNewPhrase, type RecoveryAction, reduceRecovery, startRecovery } from './recoveryState';

const play = (actions: RecoveryAction[], isByEmail = true) =>
  actions.reduce(reduceRecovery, startRecovery({ isByEmail }));

/**
 * The path by mail up to the new phrase. Its first two actions end at the authenticator's code,
 * where the table below starts.
 */
const toNewPhrase: RecoveryAction[] = [
  { type: 'codeExpected' },
  { type: 'twoFactorRequired', emailCode: '111111' },
  { type: 'codeAccepted', resetToken: 'first' },
  { type: 'passwordChosen', password: 'Valley#22', generatedPhrase: 'made here' },
];

test('after a second mailed code the new phrase and password are kept', () => {
  // The refused token is dropped and the user is back at the mailed code, while the password and
  // the phrase stay.
  const state = play([...toNewPhrase, { type: 'tokenRefused' }]);
  expect(state).toMatchObject({
    page: { step: 'email-code', error: 'Verification expired. Request a new code' },
    heldCode: '111111',
    resetToken: '',
  });
  // With a password already chosen, the second token leads straight to the phrase and skips the
  // password page.
  const next = reduceRecovery(state, { type: 'codeAccepted', resetToken: 'second' });
  expect(next).toMatchObject({ page: { step: 'email-seed-phrase' }, newPassword: 'Valley#22' });
  expect(getNewPhrase(next)).toBe('made here');
});

test.each<[RecoveryAction[], string, string | undefined]>([
  [[{ type: 'codeRefused', error: 'x' }], 'email-two-factor', 'x'],
  [[{ type: 'codeRefused', error: 'x', isAnewNeeded: true }], 'email-code', 'x'],
  [[{ type: 'wentBack' }], 'email-code', undefined],
  [[{ type: 'wentBack' }, { type: 'wentBack' }], 'method', undefined],
  [[{ type: 'phrasePreferred' }], 'phrase', undefined],
])('from the authenticator’s code %j leads to %s', (actions, step, error) => {
  const { page } = play([...toNewPhrase.slice(0, 2), ...actions]);
  expect(page).toEqual({ step, ...(error && { error }) });
});

test('a late answer does not open the code’s step after the user chose the phrase', () => {
  // codeExpected arrives when the page is already 'phrase', so it must change nothing there.
  expect(play([{ type: 'phrasePreferred' }, { type: 'codeExpected' }]).page).toEqual({ step: 'phrase' });
});
