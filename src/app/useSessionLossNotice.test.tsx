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

const readNotice = () => JSON.stringify(toasts.shown.get()?.content ?? null);

test('accounts whose sessions ended behind the lock page are named after unlocking', () => {
  const { store, dispatch, getState } = createStore();
  for (const userId of ['bob', 'alice']) dispatch(userActions.registerAuthSession({ userId }));
  dispatch(securityActions.setPinCode('2468'));
  dispatch(securityActions.setPinChecked(false));
  mount(
    <Provider store={store}>
      <Notice />
    </Provider>,
  );
  act(() => void handleSessionExpired(dispatch, 'alice', getState));
  expect(readNotice()).toBe('null');
  act(() => void dispatch(securityActions.setPinChecked(true)));
  expect(readNotice()).toContain('alice was signed out');
});
