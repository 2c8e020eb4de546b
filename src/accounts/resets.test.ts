/*
 * Checks that a cached key doesn't outlive the account it belongs to: each way of leaving must
 * empty a cache that was filled beforehand.
 */
import { expect, test } from 'vitest';
import { createTestStore } from '@/api/testing/createTestStore';
import type { AppDispatch } from '@/store/state';
import { userActions } from './authSlice';
import { createKeyCache } from './keys';
import { applyLocalLogout, clearLocalSessionData, switchActiveAccount } from './resets';

type Store = ReturnType<typeof createTestStore>;

test.each<[string, (dispatch: AppDispatch, getState: Store['getState']) => void]>([
  ['a switch', (dispatch) => switchActiveAccount(dispatch, 'bob')],
  ['the logout of one account', (dispatch, getState) => applyLocalLogout(dispatch, ['alice'], { getState })],
  ['the logout of the device', (dispatch) => clearLocalSessionData(dispatch)],
])('%s clears the decrypted keys', (_departure, leave) => {
  const { dispatch, getState } = createTestStore();
  dispatch(userActions.clean());
  // 'alice' comes last so that she is the active account. With 'bob' remaining, the logout of an
  // inactive 'alice' would not reset the store.
  for (const userId of ['bob', 'alice']) dispatch(userActions.registerAuthSession({ userId }));
  const remember = createKeyCache<string>(5);
  remember('secret', () => 'key of alice');
  leave(dispatch, getState);
  // The second function runs only if the entry is gone; otherwise 'key of alice' comes back.
  expect(remember('secret', () => 'derived anew')).toBe('derived anew');
});
