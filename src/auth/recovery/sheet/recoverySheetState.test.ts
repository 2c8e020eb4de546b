/*
 * Checks the reducer of the recovery sheet by playing lists of actions from the starting state.
 * Covered are the first step, the return to the phrase after a refusal, and answers that arrive
 * after the sheet was opened again.
 */
import { expect, test } from 'vitest';
import type { ApiError } from '@/api/types';
import { type RecoverySheetAction, reduceRecoverySheet, startRecovery } from './recoverySheetState';

/**
 * Leads from the phrase step to a password step with a pending request.
 */
const submit: RecoverySheetAction[] = [
  { type: 'phraseChanged', phrase: 'the phrase' },
  { type: 'phraseAccepted' },
  { type: 'submitted' },
];
/**
 * Starts without a recovery address, so at the phrase step and with `opening` 0. `reduce` also
 * passes an index and the array, which the reducer ignores.
 */
const play = (...actions: RecoverySheetAction[]) =>
  actions.reduce(reduceRecoverySheet, startRecovery({ hasRecoveryEmail: false }));
const WRONG_PHRASE: ApiError = { status: 400, data: { error: 'Invalid signature' } };
/**
 * Answers the first opening, as `opening` starts at 0.
 */
const recovered = { type: 'answered', opening: 0, end: { kind: 'done' } } as const;

test('the user chooses a method only where there are two', () => {
  expect(startRecovery({ hasRecoveryEmail: true }).page).toEqual({ step: 'method', selected: 'phrase' });
  expect(startRecovery({ hasRecoveryEmail: false }).page).toEqual({ step: 'phrase' });
});

test('a phrase of another account can be corrected; any edit removes the error', () => {
  const refused = play(...submit, { ...recovered, end: { kind: 'failed', error: WRONG_PHRASE } });
  expect(refused).toMatchObject({
    phrase: 'the phrase',
    page: { step: 'phrase', error: expect.stringContaining('invalid') },
  });
  // The whole page is compared, so a leftover `error` would fail the test.
  const edited = reduceRecoverySheet(refused, { type: 'phraseChanged', phrase: 'x' });
  expect(edited.page).toEqual({ step: 'phrase' });
});

test('a late answer does not change a sheet that was opened anew', () => {
  expect(play(...submit, recovered)).toMatchObject({ phrase: '', page: { step: 'success' } });
  // `started` raises `opening` to 1, so the answer for 0 is ignored and the new sheet stays at the
  // phrase step.
  const reopened = play(...submit, { type: 'started', hasRecoveryEmail: false }, recovered);
  expect(reopened).toMatchObject({ phrase: '', page: { step: 'phrase' } });
});
