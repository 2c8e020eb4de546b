/*
 * Runs shares and notification taps against a real store, with a scripted service and a fake
 * navigator that records what would open. `screens` is the state shared between the mocks and the
 * tests: they switch `isReady`, send files through `hearShare` and read `opened`.
 */
import { Provider } from 'react-redux';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';

/**
 * Hoisted code runs before the static imports, so the service is up when the application's modules
 * load. That is also why it imports its helper dynamically.
 */
const service = await vi.hoisted(async () => {
  const { startScriptedService } = await import('@/api/testing/scriptedService');
  return startScriptedService();
});
const screens = vi.hoisted(() => ({
  isReady: true,
  opened: [] as unknown[],
  // A placeholder until `Shares` is mounted; its effect then puts the real listener here.
  hearShare: (_files: object[]) => {},
}));
vi.mock('@/navigation/navigationRef', () => ({
  navigationRef: {
    dispatch: (action: object) => screens.opened.push(action),
    getCurrentRoute: () => undefined,
    getRootState: () => undefined,
    isReady: () => screens.isReady,
    resetRoot: () => {},
  },
  canNavigateTo: () => screens.isReady,
  waitForNavigationReady: () => vi.waitUntil(() => screens.isReady),
  navigateToReader: (target: object) => screens.opened.push(target),
}));
vi.mock('@/platform/incomingShares', () => ({
  onIncomingShare: (hear: typeof screens.hearShare) => {
    screens.hearShare = hear;
    return () => {};
  },
}));

import { userActions } from '@/accounts/authSlice';
import { switchActiveAccount } from '@/accounts/resets';
import { securityActions } from '@/auth/lock/securitySlice';
import { mount } from '@/testing/mount';
import { handleNotificationOpen } from '../push/openNotification';
import { createStore } from '../store';
import { useIncomingShare } from './useIncomingShare';

function Shares() {
  useIncomingShare();
  return null;
}

let store: ReturnType<typeof createStore>;
beforeEach(() => {
  // `Date` is faked together with the timers, because `whenUsable` compares `Date.now()` with its
  // deadline between polls.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
  screens.opened.length = 0;
  service.answer = () => ({ body: { results: [] } });
  store = createStore();
  store.dispatch(userActions.clean());
  // The tests count on alice, registered last, being the active account at the start.
  for (const userId of ['bob', 'alice']) store.dispatch(userActions.registerAuthSession({ userId }));
  store.dispatch(securityActions.setPinCode('2468'));
});
afterEach(() => void vi.useRealTimers());
afterAll(() => service.close());

test('files shared at the lock page wait for the PIN, and never open in another account', async () => {
  mount(
    <Provider store={store.store}>
      <Shares />
    </Provider>,
  );
  const share = async (fileName: string, meanwhile = () => {}) => {
    store.dispatch(securityActions.setPinChecked(false));
    screens.hearShare([{ uri: 'blob:1', fileName }]);
    // At one poll per 200 ms, 1000 ms gives the waiting share several chances to open too early.
    await vi.advanceTimersByTimeAsync(1000);
    expect(screens.opened).toEqual([]);
    meanwhile();
    store.dispatch(securityActions.setPinChecked(true));
    await vi.advanceTimersByTimeAsync(1000);
  };
  // The account is noted when the files arrive, so alice's share is dropped when the PIN is
  // entered with bob active.
  await share('of alice.txt', () => switchActiveAccount(store.dispatch, 'bob'));
  expect(screens.opened).toEqual([]);
  await share('of bob.txt');
  expect(JSON.stringify(screens.opened)).toContain('of bob.txt');
});

test('a tapped message opens in its own account, or not at all', async () => {
  const tap = (userId: string) =>
    handleNotificationOpen(store, { type: 'email', mailbox: 'inbox', id: '7', userId });
  screens.isReady = false;
  // Not awaited yet, since it cannot finish while the navigator isn't ready.
  const early = tap('alice');
  switchActiveAccount(store.dispatch, 'bob');
  screens.isReady = true;
  await vi.advanceTimersByTimeAsync(1000);
  await early;
  expect(screens.opened).toEqual([]);

  // Here no switch comes in between, so the tap itself makes alice active before the message
  // opens.
  await tap('alice');
  expect(store.getState().user.activeUserId).toBe('alice');
  expect(screens.opened).toEqual([expect.objectContaining({ mailboxId: 'inbox', emailId: '7' })]);
});
