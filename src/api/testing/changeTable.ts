import { expect, test, vi } from 'vitest';
import { userActions } from '@/accounts/authSlice';
import { hashSHA256 } from '@/accounts/keys';
import { switchActiveAccount } from '@/accounts/resets';
import { type ChangeEnd, waitForEnd } from '@/api/changes';
import { authApi } from '@/auth/authApi';
import { readProfile } from '@/auth/readProfile';
import type { StoreAccess, StoreState } from '@/store/state';
import { hurryClock } from '@/testing/hurriedClock';
import { ACCOUNTS, type Login, type TestClient } from '../../../service/testing/client';
import { createTestStore } from './createTestStore';
import type { startLocalService } from './localService';

type Service = Awaited<ReturnType<typeof startLocalService>>;

/** A change that one person makes, and where its truth can be seen. */
export interface ChangeCase {
  /** Whose account it is; alice unless given. */
  login?: Login;
  /** The request that makes it, as rules name it. */
  method: string;
  path: string;
  /** Before anything goes wrong. */
  prepare?: (store: StoreAccess) => Promise<unknown>;
  change: (store: StoreAccess) => Promise<ChangeEnd | null>;
  /** The same, made by another device meanwhile. */
  elsewhere: (device: TestClient) => Promise<unknown>;
  /** What a page reads when it opens. The profile is read in any case. */
  read?: (store: StoreAccess) => Promise<unknown>;
  /** What the screen says of it … */
  shown: (state: StoreState) => unknown;
  /** … and what the service has; undefined when the account is gone. */
  // biome-ignore lint/suspicious/noExplicitAny: the local service's own account of itself
  held: (state: any) => unknown;
}

interface Trouble {
  /** What the service does with the request. */
  rule?: object;
  /** Nothing else arrives either, for so long. */
  awayMs?: number;
  happens?: 'elsewhere' | 'switch' | 'kill';
}

const TROUBLES: Record<string, Trouble> = {
  'its answer is lost': { rule: { after: true, drop: true } },
  'it never arrives': { rule: { drop: true } },
  'it is late by 20 s': { rule: { delayMs: 20_000 } },
  'a 503 hides its success': { rule: { after: true, status: 503 } },
  'a 503 comes in its place': { rule: { status: 503 } },
  'the network is away for 8 s': { rule: { after: true, hold: true, drop: true }, awayMs: 8000 },
  'another device does the same': { happens: 'elsewhere' },
  'the account is switched': { rule: { after: true, delayMs: 500 }, happens: 'switch' },
  'the application is killed': { rule: { after: true, delayMs: 500 }, happens: 'kill' },
};

const OTHER_ACCOUNT = 'u_bob';

/** Two accounts on the device, and the page of the first one open. */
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
 * One test for each change: whatever goes wrong, the screen says in the end what the service has, and nobody reads that
 * something was done which wasn't, or the other way round. The service has to remember cookies: see `keepCookies`.
 */
export function testChanges(service: Service, cases: Record<string, ChangeCase>): void {
  test.each(Object.entries(cases))(
    '%s',
    async (_name, one) => {
      vi.spyOn(console, 'error').mockImplementation(() => {});
      vi.spyOn(console, 'warn').mockImplementation(() => {});
      const userId = `u_${one.login ?? 'alice'}`;
      const readHeld = async () => {
        const { status, body } = await service.dev('GET', `/state?user=${userId}`);
        return one.held(status === 200 ? body : undefined);
      };

      for (const [name, { rule, awayMs, happens }] of Object.entries(TROUBLES)) {
        await service.reset();
        const device = await service.signedIn(one.login ?? 'alice');
        let store = await openPage(service, one);
        const before = await readHeld();
        if (happens === 'elsewhere') await one.elsewhere(device);
        const { method, path } = one;
        const order = rule && (await service.dev('POST', '/rules', { method, path, times: 1, ...rule }));

        const slowDown = hurryClock();
        const making = one.change(store);
        if (happens === 'switch') switchActiveAccount(store.dispatch, OTHER_ACCOUNT);
        if (happens === 'kill' || awayMs) {
          await expect.poll(service.log).toContain(`${method} ${path.replace(/\$$/, '')}`);
        }
        if (happens === 'kill') store = createTestStore() as unknown as StoreAccess;
        if (awayMs) {
          await service.dev('POST', '/rules', { path: '^/v1', drop: true });
          await service.dev('DELETE', `/rules/${order?.body.id}`);
          setTimeout(() => void service.dev('DELETE', '/rules'), awayMs);
        }
        const first = await making;
        if (awayMs) expect([name, first?.kind]).toEqual([name, 'unknown']);
        const end = first && (await waitForEnd(first));
        await service.finishRequests();
        slowDown();

        const present = store.getState().user.accounts.some((account) => account.userId === userId);
        if (happens === 'switch' && present) switchActiveAccount(store.dispatch, userId);
        if (happens === 'switch' || happens === 'kill') {
          await store.dispatch(readProfile());
          await one.read?.(store);
        }
        const held = await readHeld();
        expect([name, one.shown(store.getState())]).toEqual([name, held]);
        const hasChanged = JSON.stringify(held) !== JSON.stringify(before);
        if (end?.kind === 'done') expect([name, hasChanged]).toEqual([name, true]);
        if (end?.kind === 'failed' && !happens) expect([name, hasChanged]).toEqual([name, false]);
      }
    },
    60_000,
  );
}
