/*
 * Checks the comparison with a password kept in plain form: spaces at the ends don't count, letter
 * case does, and an empty stored password matches nothing. No sealed phrase is set, so that branch
 * isn't reached.
 */
import { expect, test } from 'vitest';
import type { AuthState } from '@/accounts/types';
import { isCurrentResetAccountPassword } from './samePassword';

test.each([
  ['Meadow#1', 'Meadow#1 ', true],
  ['Meadow#1 ', 'Meadow#1', true],
  ['Meadow#1', 'meadow#1', false],
  ['', '', false],
])('with "%s" kept on the device, "%s" is the same password: %s', (password, candidate, isSame) => {
  const accounts = [{ userId: 'u_1', mainAddress: 'nora@vorlix.example', password }];
  const state = { accounts, activeUserId: null, phrases: '', password: '' } as unknown as AuthState;
  expect(isCurrentResetAccountPassword(state, { userId: 'u_1', username: '' }, candidate)).toBe(isSame);
});
