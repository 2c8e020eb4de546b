import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('./testing/localService');
  return startLocalService();
});
// Screens can't be rendered in this test.
vi.mock('@/navigation/navigationRef', () => ({
  navigationRef: { isReady: () => false },
  canNavigateTo: () => false,
}));
vi.stubGlobal('requestAnimationFrame', () => 0);

import { createDice } from '@/testing/dice';
import { hurryClock } from '@/testing/hurriedClock';
import { createSharedBrowser } from '@/testing/sharedBrowser';
import { ACCOUNTS } from '../../service/testing/client';
import { type AccountHistory, type AccountWindow, LOGINS, openAccountWindow } from './testing/accountWindow';
import { keepCookies } from './testing/keepCookies';

/**
 * Users switch accounts, log out and sign in while answers are late and sessions expire. In any order, the data of one
 * account must never appear in another.
 */
const forgetCookies = keepCookies();
const folderIds = new Map<string, string[]>();
const history: AccountHistory = {
  service,
  ended: new Set(),
  passwords: { alice: [], bob: [] },
  folderIds,
};

beforeAll(async () => {
  for (const login of LOGINS) {
    const { body } = await service.dev('GET', `/state?user=u_${login}`);
    folderIds.set(`u_${login}`, body.folders.map(({ id }: { id: string }) => id).sort());
  }
});
afterAll(async () => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  forgetCookies();
  await service.close();
});

const SLOW_PATHS = [
  'recovery',
  'profile',
  'mailboxes',
  'addresses',
  'refresh',
  'local-sessions',
  'logout',
  'sign-in',
];

const FAILURES = [
  { status: 503 },
  { status: 429 },
  { status: 403, body: '<html>Blocked by your network</html>' },
  { drop: true },
];

/**
 * A random fault for the next request of a kind. A logout waits three seconds for its answer; some answers come later.
 */
function pickTrouble({ roll, pick }: ReturnType<typeof createDice>) {
  const delayMs = roll() < 0.25 ? 3000 + roll() * 3000 : roll() * 300;
  const failure = roll() < 0.3 ? pick(FAILURES) : {};
  return { path: pick(SLOW_PATHS), times: 1, after: roll() < 0.5, delayMs, ...failure };
}

async function beginAnew(): Promise<void> {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  await service.reset();
  history.ended.clear();
  for (const login of LOGINS) history.passwords[login] = [ACCOUNTS[login].password];
}

test.each([1, 2, 3, 4, 5, 6, 7, 8])(
  'random sequence %i never mixes the data of two accounts',
  async (seed) => {
    const dice = createDice(seed);
    const { roll, pick } = dice;
    await beginAnew();
    const window = openAccountWindow(history);
    window.forgetAccounts();
    for (const login of LOGINS) await window.signIn(login);

    const slowDown = hurryClock();
    onTestFinished(slowDown);
    const underWay: unknown[] = [];
    let signingIn: Promise<void> | null = null;
    for (let step = 0; step < 40; step += 1) {
      await service.dev('POST', '/rules', pickTrouble(dice));
      const { accounts } = window.store.getState().user;
      const missing = LOGINS.find((login) => !window.has(`u_${login}`));
      if (missing && !signingIn && roll() < 0.5) {
        signingIn = window.signIn(missing).finally(() => {
          signingIn = null;
        });
        underWay.push(signingIn);
      } else if (accounts.length > 0) {
        underWay.push(pick(window.steps)(pick(accounts).userId));
      }
      window.expectOwnDataOnly();
      // Some steps begin while a late answer is still on its way, others after it.
      if (roll() < 0.2) await new Promise((resolve) => setTimeout(resolve, 2000));
    }
    await Promise.all(underWay);
    await service.dev('DELETE', '/rules');
    await service.finishRequests();
    slowDown();
    window.expectOwnDataOnly();
    await window.expectLivingSessions();
  },
);

const ACCOUNTS_KEY = 'default/vorlix-auth-accounts';

/** The windows of one browser. Each has modules of its own, as in a process of its own. */
const browser = createSharedBrowser((key) => {
  // The last account has left, and the PIN with it.
  if (key === ACCOUNTS_KEY) closed.clear();
});
/** Windows that were locked, and in which nobody has typed the PIN since. */
const closed = new Set<AccountWindow>();
type Tab = Awaited<ReturnType<typeof openTab>>;
const openTab = () => browser.openWindow(() => import('./testing/accountWindow'));
let tabs: Tab[] = [];

test.each([1, 2, 3, 4, 5, 6])(
  'random sequence %i in two windows shows no mail without its owner’s sign-in or the PIN',
  async (seed) => {
    const dice = createDice(seed);
    const { roll, pick } = dice;
    await beginAnew();
    if (tabs.length === 0) tabs = [await openTab(), await openTab()];
    const windows = tabs.map(({ inWindow, modules }) => inWindow(() => modules.openAccountWindow(history)));
    const [first, second] = windows as [AccountWindow, AccountWindow];
    for (const window of windows) window.forgetAccounts();
    await browser.settle();
    for (const login of LOGINS) await first.signIn(login);
    await browser.settle();
    second.switchTo('u_alice');

    const slowDown = hurryClock();
    onTestFinished(slowDown);
    const readDevice = () => JSON.parse(browser.read(ACCOUNTS_KEY) ?? '[]') as { userId: string }[];
    const underWay: unknown[] = [];
    const signingIn = new Set<string>();
    /** Accounts that have left the device, and whose owner hasn't signed in since. */
    const gone = new Set<string>();
    closed.clear();
    /** By the text that the device stores in their place. */
    const pins = new Map<string, string>();
    const findPin = () => pins.get(JSON.parse(browser.read('default/security_data') ?? '{}').pinCode) ?? '';

    const signIn = (window: AccountWindow, login: (typeof LOGINS)[number]) => {
      const userId = `u_${login}`;
      gone.delete(userId);
      signingIn.add(userId);
      return window.signIn(login).finally(() => signingIn.delete(userId));
    };
    const isSignedIn = ({ store }: AccountWindow) => store.getState().user.activeUserId !== null;
    const expectNothingExposed = () => {
      for (const window of windows) {
        for (const userId of gone) expect(window.has(userId), `${userId} has left`).toBe(false);
        if (closed.has(window) && isSignedIn(window)) expect(window.isLocked()).toBe(true);
      }
    };
    const typePin = async (window: AccountWindow) => {
      // Nobody sets a PIN in one window and types it in another within the same millisecond.
      await browser.settle();
      if (!window.isLocked()) return;
      expect(window.unlock(findPin()), 'the window takes the present PIN').toBe(true);
      closed.delete(window);
    };
    const act = (window: AccountWindow): unknown => {
      if (window.isLocked()) {
        if (roll() < 0.3) return window.logOut();
        return roll() < 0.5 ? undefined : typePin(window);
      }
      const missing = LOGINS.find((login) => !window.has(`u_${login}`));
      if (missing && signingIn.size === 0 && roll() < 0.5) return signIn(window, missing);
      const { accounts } = window.store.getState().user;
      if (accounts.length === 0) return undefined;
      // The sign-in page lists the accounts of other windows.
      if (!isSignedIn(window)) return window.switchTo(pick(accounts).userId);
      if (roll() < 0.1) {
        const pin = String(Math.floor(1000 + roll() * 9000));
        pins.set(window.setPin(pin).payload, pin);
        return undefined;
      }
      if (roll() < 0.1 && window.store.getState().security.pinCode) {
        closed.add(window);
        return window.lock();
      }
      return pick(window.steps)(pick(accounts).userId);
    };

    /** For a moment the service refuses every session, although all are valid. It lists them again afterwards. */
    const refuseAll = async () => {
      await service.dev('POST', '/rules', { path: '/v1/', status: 401 });
      await Promise.all(windows.filter(isSignedIn).map((window) => window.readProfile()));
      await service.dev('DELETE', '/rules');
    };

    for (let step = 0; step < 60; step += 1) {
      if (roll() < 0.5) await service.dev('POST', '/rules', pickTrouble(dice));
      if (roll() < 0.1) await refuseAll();
      // Sometimes both windows do something at the same moment.
      for (const window of roll() < 0.3 ? windows : [pick(windows)]) underWay.push(act(window));
      expectNothingExposed();
      // Some steps begin while a late answer is still on its way, others after it.
      if (roll() < 0.3) await new Promise((resolve) => setTimeout(resolve, 2000));
      if (roll() < 0.2) await Promise.all(underWay);
      await browser.settle();
      expectNothingExposed();
      for (const window of windows) window.expectOwnDataOnly();
      for (const login of LOGINS) {
        const userId = `u_${login}`;
        const isPresent = [
          ...windows.map((window) => window.has(userId)),
          readDevice().some((account) => account.userId === userId),
        ];
        if (!signingIn.has(userId) && !isPresent.includes(true)) gone.add(userId);
      }
    }
    await Promise.all(underWay);
    await service.dev('DELETE', '/rules');
    await service.finishRequests();
    // Before the clock slows down: it forgets the pauses that have begun.
    await browser.settle();
    slowDown();
    expectNothingExposed();
    const onDevice = readDevice().map(({ userId }) => userId);
    for (const window of windows) {
      window.expectOwnDataOnly();
      expect(window.store.getState().user.accounts.map(({ userId }) => userId)).toEqual(onDevice);
      await window.expectLivingSessions();
    }
  },
);
