/*
 * Checks how a screen that waits for a code reacts when a status read shows what another device
 * did. Each row runs the same state through reduceRecoveryEmail three times: idle, with a request
 * running, and with a newer code sent.
 */
import { expect, test } from 'vitest';
import type { RecoveryEmailRecord } from '../types';
import { initialRecoveryEmailState, reduceRecoveryEmail } from './recoveryEmailState';

const none = { status: 'not_set' } as const;
const waiting = (email: string) => ({ status: 'not_verified', email }) as const;
const proved = (email: string) => ({ status: 'verified', email }) as const;

/**
 * Without a step the row expects a null page, from which the next status read chooses the step
 * again.
 */
type Row = [
  what: string,
  before: RecoveryEmailRecord,
  now: RecoveryEmailRecord,
  step?: string,
  sentTo?: string,
];

/** The page asks for the code that it has had mailed to "own@a.example". */
test.each<Row>([
  ['nothing', waiting('own@a.example'), waiting('own@a.example'), 'code', 'own@a.example'],
  ['a code to another address', waiting('own@a.example'), waiting('b@a.example'), 'code', 'b@a.example'],
  ['the address proved', waiting('own@a.example'), proved('own@a.example')],
  ['the address replaced', waiting('own@a.example'), proved('b@a.example')],
  ['the address deleted', proved('old@a.example'), none],
  ['the new address proved', proved('old@a.example'), proved('own@a.example')],
  ['only the profile changed', proved('old@a.example'), proved('old@a.example'), 'code', 'own@a.example'],
])('after another device: %s', (_what, former, present, step, sentTo = '') => {
  const page = { step: 'code' } as const;
  const state = { ...initialRecoveryEmailState, page, sentTo: 'own@a.example' };
  // This sentTo is the value from when the status was asked for. The reducer compares it with the
  // current one to tell whether the answer is stale.
  const followed = { type: 'statusFollowed', present, former, sentTo: 'own@a.example' } as const;
  const next = reduceRecoveryEmail(state, followed);
  expect(next.page?.step).toBe(step);
  if (step) expect(next.sentTo).toBe(sentTo);
  // The screen's own request is newer than this status.
  const asking = { ...state, request: 'verify' } as const;
  // toBe demands the same object, so the status must change nothing at all.
  expect(reduceRecoveryEmail(asking, followed)).toBe(asking);
  // A code went to another address after the status was asked for, so the answer is too old to act
  // on.
  const resent = { ...state, sentTo: 'new@a.example' };
  expect(reduceRecoveryEmail(resent, followed)).toBe(resent);
});
