/*
 * Renders the hook's fullness flag as text in a real store, before and after a profile arrives.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import { userActions } from '@/accounts/authSlice';
import type { UserProfile } from '@/accounts/types';
import { createStore } from '@/app/store';
import { mount } from '@/testing/mount';
import { aliasActions } from './aliasSlice';
import { useAliases } from './useAliases';

const Fullness = () => String(useAliases().isAliasesFull);

test('no limit of aliases holds before the profile has told it', () => {
  const { store } = createStore();
  // The count is set first, so the first "false" comes from the missing profile and not from a low
  // count.
  store.dispatch(aliasActions.setDefaultAliasesCount(16));
  const { page } = mount(
    <Provider store={store}>
      <Fullness />
    </Provider>,
  );
  expect(page.textContent).toBe('false');
  // An id is enough, since the hook only asks whether user data is non-null. Inside `act` the
  // component renders again before the text is read.
  act(() => void store.dispatch(userActions.setData({ id: 'u' } as UserProfile)));
  expect(page.textContent).toBe('true');
});
