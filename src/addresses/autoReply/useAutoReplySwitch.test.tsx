/*
 * Draws the stored reply's state through the real store and hook, with a scripted service behind
 * them, to check what two quick taps show before and after they are refused.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { afterAll, expect, test, vi } from 'vitest';

/**
 * Hoisted code runs before the static imports, so the service is already started when the modules
 * below are loaded.
 */
const service = await vi.hoisted(async () => {
  const { startScriptedService } = await import('@/api/testing/scriptedService');
  return startScriptedService();
});

import { userActions } from '@/accounts/authSlice';
import { createStore } from '@/app/store';
import { settingsActions } from '@/auth/settingsSlice';
import { useAppSelector } from '@/store/hooks';
import { mount } from '@/testing/mount';
import type { AutoreplySetting } from '../types';
import { useAutoReplySwitch } from './useAutoReplySwitch';

afterAll(() => service.close());

test('the switch goes back if the service refuses two quick taps', async () => {
  const { store } = createStore();
  store.dispatch(userActions.registerAuthSession({ userId: 'u', accessToken: 'legacy' }));
  store.dispatch(settingsActions.setAutoreply({ enabled: true, message: 'Away' } as AutoreplySetting));
  service.answer = () => ({ status: 400 });
  // Replaced on each render, so the second tap uses the hook's function for the reply that the
  // first tap has already changed.
  let change = (_: boolean) => Promise.resolve();
  // biome-ignore lint/correctness/noComponentHookFactories: each test draws its own once
  function Switch() {
    const reply = useAppSelector(({ settings }) => settings.autoreply!);
    change = useAutoReplySwitch(reply, () => {});
    return String(reply.enabled);
  }
  const { page } = mount(
    <Provider store={store}>
      <Switch />
    </Provider>,
  );
  const wishes: Promise<void>[] = [];
  for (const wish of [false, true]) {
    // The promise is kept but not awaited here, so the next line sees the switch move before the
    // outcome is known.
    act(() => void wishes.push(change(wish)));
    expect(page.textContent).toBe(String(wish));
  }
  await act(() => Promise.all(wishes));
  // The first tap recorded true as the confirmed state. Had the second tap recorded the false it
  // saw on screen, the switch would end up off.
  expect(page.textContent).toBe('true');
});
