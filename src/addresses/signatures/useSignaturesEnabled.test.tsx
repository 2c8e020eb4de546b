/*
 * Mounts a small component around the signatures switch, with a real store and a scripted service,
 * and follows what it shows. One test covers an accepted and then a refused change, the other a
 * profile request that was already under way when the switch was moved.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { afterAll, expect, test, vi } from 'vitest';

/**
 * Hoisted code runs before the static imports below are evaluated, so the service is already
 * started when the store and the API modules load.
 */
const service = await vi.hoisted(async () => {
  const { startScriptedService } = await import('@/api/testing/scriptedService');
  return startScriptedService();
});

import { userActions } from '@/accounts/authSlice';
import type { UserProfile } from '@/accounts/types';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { createStore } from '@/app/store';
import { userApi } from '@/auth/userApi';
import { mount } from '@/testing/mount';
import { useSignaturesEnabled } from './useSignaturesEnabled';

afterAll(() => service.close());

const profile = { id: 'u', address: 'ann@example.com', name: 'Ann' } as UserProfile;

/**
 * Gives each test its own store with a signed-in user. The profile has no `signaturesEnabled`,
 * which counts as on, hence the first expected "true".
 */
function showSwitch() {
  const { store } = createStore();
  store.dispatch(userActions.registerAuthSession({ userId: 'u', accessToken: 'legacy' }));
  store.dispatch(userActions.setData(profile));
  // Each render of `Switch` puts the current setter here, so that the test can call it from
  // outside the component.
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
  const shown = () => page.textContent;
  expect(shown()).toBe('true');

  /** Resolves to what the switch shows at once, and after the answer. */
  const switchTo = async (value: boolean) => {
    // The promise is carried out of a synchronous `act`, which applies the first render without
    // waiting for the answer. Awaiting it inside would make the state shown at once impossible to
    // see.
    let done = Promise.resolve();
    act(() => {
      done = change(value);
    });
    const atOnce = shown();
    await act(() => done);
    return [atOnce, shown()];
  };
  return { store, switchTo };
}

test('the switch moves at once and goes back if the service refuses', async () => {
  const { store, switchTo } = showSwitch();
  let isRefused = false;
  // Any request other than the PATCH gets a profile with signatures off. That is the value to
  // return to when the second change is refused with 400.
  service.answer = ({ method }) => {
    if (method === 'PATCH') return { status: isRefused ? 400 : 200 };
    return { body: { ...profile, signaturesEnabled: false } };
  };
  expect(await switchTo(false)).toEqual(['false', 'false']);
  expect(store.getState().user.data?.signaturesEnabled).toBe(false);
  isRefused = true;
  // The switch shows "true" while the request runs and "false" again after the refusal.
  expect(await switchTo(true)).toEqual(['true', 'false']);
});

test('the switch ignores an older profile that arrives after the change', async () => {
  const { store, switchTo } = showSwitch();
  let signaturesEnabled = true;
  // The first test left its requests in the shared service, and the count below has to start from
  // zero.
  service.requests.length = 0;
  service.answer = ({ method }) => {
    if (method === 'PATCH') signaturesEnabled = false;
    // The body is built when the request comes in. The first one therefore carries `true`, even
    // though it is delivered 200 ms later, after the PATCH may have changed the variable.
    const answer = { body: { ...profile, signaturesEnabled } };
    const isFirst = service.requests.length === 1;
    return isFirst ? new Promise((resolve) => setTimeout(resolve, 200, answer)) : answer;
  };
  const older = store.dispatch(userApi.endpoints.getProfile.initiate(undefined, ASK_SERVICE));
  // The read has to reach the service before the switch moves. Otherwise the PATCH could be the
  // first request and be the one held back.
  await vi.waitFor(() => expect(service.requests).toHaveLength(1));
  expect(await switchTo(false)).toEqual(['false', 'false']);
  await older;
});
