import { afterAll, expect, test, vi } from 'vitest';
import { userActions } from '@/accounts/authSlice';
import { hashSHA256 } from '@/accounts/keys';
import { switchActiveAccount } from '@/accounts/resets';
import { authApi } from '@/auth/authApi';
import { readProfile } from '@/auth/readProfile';
import type { StoreAccess, StoreState } from '@/store/state';
import { hurryClock } from '@/testing/hurriedClock';
import { ACCOUNTS, type Login, type TestClient } from '../../../service/testing/client';
import { type ChangeEnd, waitForEnd } from '../changes';
import { createTestStore } from './createTestStore';
import { keepCookies } from './keepCookies';
import type { startLocalService } from './localService';
import { repeatNext } from './repeatNext';

type Service = Awaited<ReturnType<typeof startLocalService>>;

/** A change, and where to see whether it was made. */
interface ChangeCase {
  /** The account; alice by default. */
  login?: Login;
  /** The organisation has its escrow key. */
  escrow?: boolean;
  /** The request that makes the change, as the service's rules name it. */
  method: string;
  path: string;
  /** Runs before the fault. */
  prepare?: (store: StoreAccess) => Promise<unknown>;
  change: (store: StoreAccess) => Promise<ChangeEnd<unknown, unknown> | null>;
  /** Makes the same change on another device. */
  elsewhere: (device: TestClient) => Promise<unknown>;
  /** What the page reads when it opens. The profile is always read. */
  read?: (store: StoreAccess) => Promise<unknown>;
  /** The value that the screen shows. */
  shown: (state: StoreState) => unknown;
  /**
   * The value that the service has. `state` is undefined if the account is gone. `device` is another device of the
   * account, for what `state` doesn't show.
   */
  // biome-ignore lint/suspicious/noExplicitAny: the local service's own account of itself
  held: (state: any, device: TestClient) => unknown;
  /**
   * Whether the service has made this very change, and not the same one of another device. Without it, a change counts
   * as made if `held` has changed.
   */
  isMade?: (device: TestClient) => Promise<boolean>;
}

interface Trouble {
  /** The rule that the local service applies to the request. */
  rule?: object;
  /** How long all other requests fail too. */
  awayMs?: number;
  isRepeated?: boolean;
  happens?: 'elsewhere' | 'switch' | 'kill';
}

const TROUBLES: Record<string, Trouble> = {
  'its answer is lost': { rule: { after: true, drop: true } },
  'it never arrives': { rule: { drop: true } },
  'it is late by 20 s': { rule: { delayMs: 20_000 } },
  'the network repeats it': { isRepeated: true },
  'a 503 hides its success': { rule: { after: true, status: 503 } },
  'the answer is a 503 instead': { rule: { status: 503 } },
  'a firewall’s page hides its success': { rule: { after: true, status: 403, body: '<html>Blocked</html>' } },
  'the network is away for 8 s': { rule: { after: true, hold: true, drop: true }, awayMs: 8000 },
  'another device does the same': { happens: 'elsewhere' },
  'the account is switched': { rule: { after: true, delayMs: 500 }, happens: 'switch' },
  'the application is killed': { rule: { after: true, delayMs: 500 }, happens: 'kill' },
};

const OTHER_ACCOUNT = 'u_bob';

/** Signs in two accounts and opens the page of the first one. */
async function openPage(service: Service, { login = 'alice', read, prepare }: ChangeCase) {
  const store = createTestStore() as unknown as StoreAccess;
  store.dispatch(userActions.clean());
  store.dispatch(userActions.registerAuthSession({ userId: OTHER_ACCOUNT }));
  const { address, password, role } = ACCOUNTS[login];
  const name = role
    ? { isEnterprise: true as const, email: address }
    : { isEnterprise: false as const, username: login };
  const request = {
    ...name,
    password: hashSHA256(password),
    deviceId: 'phone',
    platform: 'android' as const,
  };
  const session = await store.dispatch(authApi.endpoints.login.initiate(request, { track: false })).unwrap();
  const { encryptedSeedPhrase } = session;
  store.dispatch(userActions.registerAuthSession({ userId: `u_${login}`, password, encryptedSeedPhrase }));
  await store.dispatch(readProfile());
  await read?.(store);
  await prepare?.(store);
  await service.finishRequests();
  return store;
}

/**
 * Adds one test for each change, which goes through all faults. In the end, the screen must show the service's value,
 * and success or failure must have been reported correctly. The service stops after the tests.
 */
export function testChanges(service: Service, cases: Record<string, ChangeCase>): void {
  vi.stubGlobal('requestAnimationFrame', () => 0);
  const forgetCookies = keepCookies();
  afterAll(async () => {
    forgetCookies();
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
    await service.close();
  });

  test.each(Object.entries(cases))(
    '%s',
    async (_name, one) => {
      vi.spyOn(console, 'error').mockImplementation(() => {});
      vi.spyOn(console, 'warn').mockImplementation(() => {});
      const userId = `u_${one.login ?? 'alice'}`;
      const readHeld = async (device: TestClient) => {
        const { status, body } = await service.dev('GET', `/state?user=${userId}`);
        return one.held(status === 200 ? body : undefined, device);
      };

      for (const [name, { rule, awayMs, isRepeated, happens }] of Object.entries(TROUBLES)) {
        await service.reset({ escrow: one.escrow });
        const device = await service.signedIn(one.login ?? 'alice');
        let store = await openPage(service, one);
        const before = await readHeld(device);
        if (happens === 'elsewhere') await one.elsewhere(device);
        const { method, path } = one;
        const order = rule && (await service.dev('POST', '/rules', { method, path, times: 1, ...rule }));

        if (isRepeated) repeatNext(method, path);
        const slowDown = hurryClock();
        const making = one.change(store);
        if (happens === 'switch') switchActiveAccount(store.dispatch, OTHER_ACCOUNT);
        if (happens === 'kill' || awayMs) {
          const request = expect.stringMatching(`^${method} .*${path}`);
          await expect.poll(service.log).toContainEqual(request);
        }
        if (happens === 'kill') store = createTestStore() as unknown as StoreAccess;
        if (awayMs) {
          await service.dev('POST', '/rules', { path: '^/v1', drop: true });
          await service.dev('DELETE', `/rules/${order?.body.id}`);
          setTimeout(() => void service.dev('DELETE', '/rules'), awayMs);
        }
        const first = await making;
        if (awayMs) expect(['unknown', 'unclear']).toContain(first?.kind);
        const end = first && (await waitForEnd(first));
        if (awayMs) await service.dev('DELETE', '/rules');
        await service.finishRequests();
        slowDown();

        const present = store.getState().user.accounts.some((account) => account.userId === userId);
        if (happens === 'switch' && present) switchActiveAccount(store.dispatch, userId);
        if (happens === 'switch' || happens === 'kill') {
          await store.dispatch(readProfile());
          await one.read?.(store);
        }
        const held = await readHeld(device);
        expect([name, one.shown(store.getState())]).toEqual([name, held]);
        const isMade = (await one.isMade?.(device)) ?? JSON.stringify(held) !== JSON.stringify(before);
        if (!happens) expect([name, end?.kind]).not.toEqual([name, 'left']);
        if (end?.kind === 'done') expect([name, isMade]).toEqual([name, true]);
        if (end?.kind === 'failed' && (one.isMade || !happens)) expect([name, isMade]).toEqual([name, false]);
      }
    },
    60_000,
  );
}
