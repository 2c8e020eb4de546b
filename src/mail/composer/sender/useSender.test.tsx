/*
 * Mounts the sender hook in a bare component, over the application's store and a scripted service,
 * and compares the form before and after the list of addresses arrives.
 */
import { act, useState } from 'react';
import { Provider } from 'react-redux';
import { afterAll, expect, test, vi } from 'vitest';

/**
 * Hoisted code runs before the static imports below, so the service has started when the store's
 * modules load. Its own module has to be imported dynamically for the same reason.
 */
const service = await vi.hoisted(async () => {
  const { startScriptedService } = await import('@/api/testing/scriptedService');
  return startScriptedService();
});

import { userActions } from '@/accounts/authSlice';
import type { UserProfile } from '@/accounts/types';
import type { AliasRecord } from '@/addresses/types';
import { createStore } from '@/app/store';
import type { ComposerForm } from '@/mail/outbox/types';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { mount } from '@/testing/mount';
import { openForm } from '../hydration/openForm';
import { useSender } from './useSender';

afterAll(() => service.close());

const MAIN = { id: 'u', name: 'Ann', address: 'ann@example.com' };
const SALES = { id: 'a', name: 'Sales', address: 'sales@example.com', active: true } as AliasRecord;

test('an answer to all leaves out the own address, even if another device has just created it', async () => {
  const { store } = createStore();
  store.dispatch(userActions.registerAuthSession({ userId: 'u', accessToken: 'legacy' }));
  store.dispatch(userActions.setData(MAIN as UserProfile));
  service.answer = () => ({ body: { results: [SALES] } });
  // The own address stands in both fields, because each of them has to lose it.
  const to = [{ name: 'Bob', address: 'bob@example.com' }, SALES];
  const params: ComposerRouteParams = {
    mode: 'replyAll',
    data: { to, cc: [SALES], replyFromAddressId: 'a' },
  };
  // Opened before the list has arrived. Afterwards it holds the form of the latest render.
  let shown = openForm(params, store.getState());
  // biome-ignore lint/correctness/noComponentHookFactories: each test draws its own once
  function Screen() {
    const [form, setForm] = useState<ComposerForm>(shown);
    useSender(params, form, setForm);
    shown = form;
    return null;
  }
  mount(
    <Provider store={store}>
      <Screen />
    </Provider>,
  );
  expect(shown.selectedFrom.address).toBe(MAIN.address);
  // Waiting inside act lets the effects that follow the new list, and their form updates, finish
  // before the form is read.
  await act(() => vi.waitFor(() => expect(store.getState().alias.data).toHaveLength(1)));
  expect(shown.selectedFrom.address).toBe(SALES.address);
  expect([shown.to, shown.cc].map((people) => people.map(({ address }) => address))).toEqual([
    ['bob@example.com'],
    [],
  ]);
});
