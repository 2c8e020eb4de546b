/*
 * Mounts the hydration and sender hooks together over a real store, in a small component that
 * hands its current form and two actions out through the shared `screen` object. The route's data
 * is there from the start, while profile, password and aliases are dispatched one by one after the
 * user's edits. That order is the point: each dispatch is a chance for a hook to overwrite
 * something.
 */
import { act, useEffect, useState } from 'react';
import { Provider } from 'react-redux';
import { expect, test } from 'vitest';
import { userActions } from '@/accounts/authSlice';
import type { UserProfile } from '@/accounts/types';
import { aliasActions } from '@/addresses/aliases/aliasSlice';
import type { AliasRecord } from '@/addresses/types';
import { createStore } from '@/app/store';
import type { ComposerForm, FromOption } from '@/mail/outbox/types';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { mount } from '@/testing/mount';
import { useSender } from '../sender/useSender';
import { openForm } from './openForm';
import { useComposerHydration } from './useComposerHydration';

test('data that arrives late fills empty fields and replaces nothing that the user wrote', () => {
  const { store } = createStore();
  // Only the id is known here, so the form opens before the user's name, address and password have
  // arrived.
  store.dispatch(userActions.registerAuthSession({ userId: 'u' }));
  const screen = {
    form: openForm(undefined, store.getState()),
    change: (_: Partial<ComposerForm>) => {},
    choose: (_: FromOption) => {},
  };
  const params: ComposerRouteParams = {
    mode: 'draft',
    data: {
      from: { name: '', address: 'sales@example.com' },
      to: [{ name: 'Ann', address: 'ann@example.com' }],
      subject: 'Tea',
      body: '<p>Tea?</p>',
      originalEncryptionType: 'v2v',
    },
  };
  // biome-ignore lint/correctness/noComponentHookFactories: each test draws its own once
  function Screen() {
    // The initializer runs at mount only; later changes in the store can reach this form just
    // through what the hooks do.
    const [form, setForm] = useState(() => openForm(params, store.getState()));
    const { isHydrated, hydrate } = useComposerHydration({ params, updateForm: setForm });
    const { chooseSender } = useSender(params, form, setForm);
    // biome-ignore lint/correctness/useExhaustiveDependencies: once, as when the screen stands
    useEffect(hydrate, []);
    // Set on each render, so that the expectations read the latest form and not the first one.
    screen.form = form;
    screen.choose = (sender) => act(() => chooseSender(sender));
    screen.change = (change) => act(() => setForm((now) => ({ ...now, ...change })));
    return isHydrated ? 'filled' : 'empty';
  }
  const { page } = mount(
    <Provider store={store}>
      <Screen />
    </Provider>,
  );
  expect(page.textContent).toBe('filled');
  expect(screen.form).toMatchObject({
    subject: 'Tea',
    html: '<p>Tea?</p>',
    to: [{ address: 'ann@example.com' }],
  });

  // The emptied `to` matters most: a list that the user cleared must not count as one that is
  // still to be filled.
  screen.change({ subject: 'Coffee', to: [], html: '<p>Coffee?</p>' });
  act(() => {
    store.dispatch(userActions.setData({ id: 'u', name: 'Bob', address: 'bob@example.com' } as UserProfile));
  });
  act(() => {
    store.dispatch(userActions.setPassword('secret'));
  });
  act(() => {
    const sales = { id: 'a', name: 'Sales', address: 'sales@example.com' } as AliasRecord;
    store.dispatch(aliasActions.setData([sales]));
  });
  expect(screen.form).toMatchObject({
    subject: 'Coffee',
    to: [],
    html: '<p>Coffee?</p>',
    selectedFrom: { address: 'sales@example.com' },
    encryption: { encryptionType: 'Vorlix encryption', v2vPassword: 'secret', isSecureModeEnabled: true },
  });

  // From here on the choice is the user's, and another change of the alias list must not undo it.
  screen.choose({ id: 'u', name: 'Bob', address: 'bob@example.com' });
  act(() => {
    store.dispatch(aliasActions.setData([]));
  });
  expect(screen.form.selectedFrom.address).toBe('bob@example.com');
});
