/*
 * Checks against a local service how asking for an address code ends when the request or its
 * answer gets lost. The tests ask through the app's store and compare the reported end with the
 * mail that the service holds. A second client, `elsewhere`, plays another device of the same
 * account. All cases run for setting and for changing an address, because the status tells less
 * once a verified address exists.
 */
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';

/**
 * `vi.hoisted` runs before the static imports, so the service is up when the app's modules load.
 * That is also why its helper is imported dynamically.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});
// The real navigator would load all screens.
vi.mock('@/navigation/navigationRef', () => ({ navigationRef: { isReady: () => false } }));

import { userActions } from '@/accounts/authSlice';
import { hashSHA256 } from '@/accounts/keys';
import { createTestStore } from '@/api/testing/createTestStore';
import { keepCookies } from '@/api/testing/keepCookies';
import type { StoreAccess } from '@/store/state';
import { ACCOUNTS, type TestClient } from '../../../service/testing/client';
import { authApi } from '../authApi';
import { userApi } from '../userApi';
import { askRecoveryStatus, changeAddress, mailAddressCode } from './addressChanges';
import { parseRecoveryEmailError } from './recoveryEmailErrors';

const password = hashSHA256(ACCOUNTS.alice.password);
const forgetCookies = keepCookies();
let store: StoreAccess;
let elsewhere: TestClient;

const readMail = async () => (await service.dev('GET', '/codes?login=alice')).body;
/**
 * Moves the service's clock forward, so a cooldown passes without real waiting.
 */
const passTime = (addMs: number) => service.dev('POST', '/time', { addMs });
const set = (device: TestClient, email: string) => device.post('/v1/recovery-email/set', { email, password });

/** Asks for a code on this device. Tells how it ended, and why. */
async function askForCode(email: string, endpoint: 'setRecoveryEmail' | 'changeRecoveryEmail') {
  const readStatus = () => store.dispatch(askRecoveryStatus());
  const request = () => store.dispatch(userApi.endpoints[endpoint].initiate({ email, password }));
  // `isOnScreen` ties the change to the account on screen, so `beforeEach` has to sign alice in
  // first.
  const owner = { login: 'alice', isOnScreen: true, readStatus };
  const end = await changeAddress(owner, mailAddressCode(request, { email, readStatus }));
  // A failure is reduced to its parsed kind, which lets the tests compare one word, such as
  // `cooldown` or `done`.
  return end.kind === 'failed' ? parseRecoveryEmailError(end.error).kind : end.kind;
}

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // Comes before both sign-ins, so that the two sessions belong to the fresh service.
  await service.reset();
  store = createTestStore() as unknown as StoreAccess;
  const name = { isEnterprise: false, username: 'alice' } as const;
  const request = { ...name, password, deviceId: 'phone', platform: 'android' } as const;
  store.dispatch(userActions.clean());
  const { id = '' } = await store.dispatch(authApi.endpoints.login.initiate(request)).unwrap();
  store.dispatch(userActions.registerAuthSession({ userId: id }));
  elsewhere = await service.signedIn('alice');
});
afterAll(async () => {
  vi.restoreAllMocks();
  forgetCookies();
  await service.close();
});

describe.each(['setRecoveryEmail', 'changeRecoveryEmail'] as const)('%s', (endpoint) => {
  const path = `/v1/recovery-email/${endpoint === 'setRecoveryEmail' ? 'set' : 'change'}$`;
  const mailElsewhere = (email: string) =>
    endpoint === 'setRecoveryEmail'
      ? set(elsewhere, email)
      : elsewhere.send('PUT', '/v1/recovery-email/change', { body: { email, password } });

  beforeEach(async () => {
    // A change needs a verified address to start from, so the other device sets and proves one.
    // The 61 seconds outlast the minute in which another code is refused.
    if (endpoint === 'setRecoveryEmail') return;
    await set(elsewhere, 'alice@home.example');
    await elsewhere.post('/v1/recovery-email/verify', { code: (await readMail()).code });
    await passTime(61_000);
  });

  test.each([
    ['is answered', undefined],
    ['gets no answer', { after: true, drop: true }],
    ['never arrives', { drop: true }],
  ])('doesn’t take the code of another address for its own when it %s', async (_case, rule) => {
    await mailElsewhere('alice@before.example');
    // Makes the other device's code 5 seconds old. If the cooldown is 60 seconds, the service
    // names a wait of about 55, which gives an age of 5000 ms. That exceeds the short time since
    // this request plus `TRAVEL_MS` of 1000, so the code counts as foreign.
    await passTime(5000);
    if (rule) await service.dev('POST', '/rules', { path, times: 1, ...rule });
    expect(await askForCode('alice@new.example', endpoint)).toBe('cooldown');
    expect((await readMail()).to).toBe('alice@before.example');
  });

  // After a lost answer the repeated request meets the cooldown of its own mail; after a lost
  // request the repeat is what mails the code. Both must end as `done`.
  test.each([
    ['answer is lost', { after: true, drop: true }],
    ['request is lost', { drop: true }],
  ])('finds its own code when the %s', async (_case, rule) => {
    // `times: 1` spoils the first request alone, so the repeat that `holds` sends gets through.
    await service.dev('POST', '/rules', { path, times: 1, ...rule });
    expect(await askForCode('alice@new.example', endpoint)).toBe('done');
    expect((await readMail()).to).toBe('alice@new.example');
  });
});
