/*
 * Runs the notice hook on a store with two signed-in accounts behind the lock, ends their sessions
 * and reads the toast that is shown.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import { userActions } from '@/accounts/authSlice';
import { handleSessionExpired } from '@/accounts/resets';
import { securityActions } from '@/auth/lock/securitySlice';
import { mount } from '@/testing/mount';
import { toasts } from '@/ui/toasts/showToasts';
import { createStore } from './store';
import { useSessionLossNotice } from './useSessionLossNotice';

function Notice() {
  useSessionLossNotice();
  return null;
}

/**
 * Turns the whole content into text, so a name is found wherever it stands in it. Without a toast
 * the result is 'null'.
 */
const readNotice = () => JSON.stringify(toasts.shown.get()?.content ?? null);

/** Two accounts are on a locked device. */
function startLocked() {
  const { store, dispatch, getState } = createStore();
  for (const userId of ['bob', 'alice']) dispatch(userActions.registerAuthSession({ userId }));
  // A PIN that is set but not checked is what locks the device here.
  dispatch(securityActions.setPinCode('2468'));
  dispatch(securityActions.setPinChecked(false));
  mount(
    <Provider store={store}>
      <Notice />
    </Provider>,
  );
  // The asynchronous act lets the updates and effects that follow the loss finish before the toast
  // is read.
  const loseSession = (userId: string) =>
    act(async () => void handleSessionExpired(dispatch, userId, getState));
  return { dispatch, loseSession };
}

test('accounts whose sessions ended behind the lock page are named after unlocking', async () => {
  const { dispatch, loseSession } = startLocked();
  await loseSession('alice');
  // Nothing may appear yet, since the name would be readable on the locked screen.
  expect(readNotice()).toBe('null');
  act(() => void dispatch(securityActions.setPinChecked(true)));
  expect(readNotice()).toContain('alice was signed out');
});

test('the lock that goes with the last account reveals no address', async () => {
  const { loseSession } = startLocked();
  await loseSession('alice');
  // No accounts are left after this, and the notice appears without any unlocking, so it must name
  // nobody.
  await loseSession('bob');
  expect(readNotice()).toContain('You were signed out');
  expect(readNotice()).not.toMatch(/alice|bob/);
});
