import { act } from 'react';
import { Provider } from 'react-redux';
import { afterAll, expect, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startScriptedService } = await import('@/api/testing/scriptedService');
  return startScriptedService();
});

import { userActions } from '@/accounts/authSlice';
import type { UserProfile } from '@/accounts/types';
import { createStore } from '@/app/store';
import { mount } from '@/testing/mount';
import { useSignaturesEnabled } from './useSignaturesEnabled';

afterAll(() => service.close());

test('the switch shows the wish at once and takes it back when the service refuses', async () => {
  const profile = { id: 'u', address: 'ann@example.com', name: 'Ann' } as UserProfile;
  const { store } = createStore();
  store.dispatch(userActions.registerAuthSession({ userId: 'u', accessToken: 'legacy' }));
  store.dispatch(userActions.setData(profile));
  let isRefused = false;
  service.answer = ({ method }) => {
    if (method === 'PATCH') return { status: isRefused ? 400 : 200 };
    return { body: { ...profile, signaturesEnabled: false } };
  };
  let change = (_: boolean) => Promise.resolve();
  // biome-ignore lint/correctness/noComponentHookFactories: each test draws its own once
  function Switch() {
    const [isEnabled, setEnabled] = useSignaturesEnabled();
    change = setEnabled;
    return String(isEnabled);
  }
  const { page } = mount(
    <Provider store={store}>
      <Switch />
    </Provider>,
  );
  expect(page.textContent).toBe('true');

  const switchTo = async (value: boolean) => {
    const shown = () => page.textContent;
    let done = Promise.resolve();
    act(() => {
      done = change(value);
    });
    const atOnce = shown();
    await act(() => done);
    return [atOnce, shown()];
  };
  expect(await switchTo(false)).toEqual(['false', 'false']);
  expect(store.getState().user.data?.signaturesEnabled).toBe(false);
  isRefused = true;
  expect(await switchTo(true)).toEqual(['true', 'false']);
});
