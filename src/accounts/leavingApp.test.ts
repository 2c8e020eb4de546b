/*
 * Follows leaveWhenUnlocked through the states of one store: open, in the background, locked and
 * switched to another account. The shared mock counts how often something really opened, and each
 * pending promise is awaited only after the PIN is confirmed.
 */
import { expect, test, vi } from 'vitest';

vi.mock('@/platform/appState', () => import('@/testing/appState'));

import { createTestStore } from '@/api/testing/createTestStore';
import { lockAfterAbsence } from '@/auth/lock/absence';
import { securityActions } from '@/auth/lock/securitySlice';
import { setAppState } from '@/testing/appState';
import { guardAccount } from './accountGuard';
import { userActions } from './authSlice';
import { leaveWhenUnlocked } from './leavingApp';
import { switchActiveAccount } from './resets';

test('nothing opens while the application is locked, or after a switch to another account', async () => {
  const { dispatch, getState } = createTestStore();
  dispatch(userActions.clean());
  for (const userId of ['bob', 'alice']) dispatch(userActions.registerAuthSession({ userId }));
  dispatch(securityActions.setPinCode('2468'));
  dispatch(securityActions.setLockTime('immediate'));
  const stopLocking = lockAfterAbsence({ dispatch, getState });

  const leave = vi.fn(async () => 'shared');
  expect(await leaveWhenUnlocked(guardAccount(), leave)).toBe('shared');

  // The download ends while the application is in the background. The lock page appears when the user returns.
  setAppState('background');
  // Not awaited: it stays pending until the application is active and uncovered again.
  const late = leaveWhenUnlocked(guardAccount(), leave);
  // A silent save needs no foreground, only that no lock covers the application yet.
  expect(await leaveWhenUnlocked(guardAccount(), async () => 'saved', { isSilent: true })).toBe('saved');
  setAppState('active');
  await vi.waitUntil(() => !getState().security.isPinChecked);
  // Still the first call, so returning to the foreground didn't let the waiting one slip past the
  // lock.
  expect(leave).toHaveBeenCalledTimes(1);
  dispatch(securityActions.setPinChecked(true));
  expect(await late).toBe('shared');

  dispatch(securityActions.setPinChecked(false));
  // The guard is taken while Alice is active, so after the switch the PIN ends the wait but the
  // callback is skipped.
  const foreign = leaveWhenUnlocked(guardAccount(), leave);
  switchActiveAccount(dispatch, 'bob');
  dispatch(securityActions.setPinChecked(true));
  expect(await foreign).toBeUndefined();
  expect(leave).toHaveBeenCalledTimes(2);
  stopLocking();
});
