/*
 * Runs the biometric thunks against a test store, with the platform's biometrics module replaced
 * by an in-memory phone. The tests steer the shared `phone` object: `kind` answers the
 * availability check, `read` and `write` decide how an attempt ends, and `calls` records the
 * prompts in order. Store and phone outlive a single test, so `beforeEach` puts both back to a
 * phone with a readable item.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { createTestStore } from '@/api/testing/createTestStore';
import { authenticateWithBiometry, createBiometryKey, deleteBiometryKey } from './biometry';
import { securityActions } from './securitySlice';

/** A phone whose answers each test sets. Both reading and writing an item ask for a fingerprint. */
const phone = vi.hoisted(() => ({
  kind: 'TouchID' as string | null,
  item: null as string | null,
  // Looks the item up at call time, so a read after a write or a removal sees the change.
  read: (): string | null => phone.item,
  write: () => {},
  calls: [] as string[],
}));
// Vitest moves this call above the imports, so `phone` has to come from `vi.hoisted` to exist by
// then.
vi.mock('@/platform/biometrics', () => ({
  getBiometryKind: async () => phone.kind,
  readBiometricItem: async (_item: object, { title }: { title: string }) => {
    phone.calls.push(`read: ${title}`);
    return phone.read();
  },
  writeBiometricItem: async (_item: object, secret: string, prompt?: { title: string }) => {
    phone.calls.push(`write: ${prompt?.title}`);
    // Runs before the item is stored: a `write` that throws leaves the old item in place, though
    // the call is already recorded.
    phone.write();
    phone.item = secret;
    return true;
  },
  removeBiometricItem: async () => {
    phone.item = null;
  },
}));

const store = createTestStore();
const failWith = (message: string) => () => {
  throw new Error(message);
};

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // Changes the existing object, because the mocked functions hold a reference to it. The 'gate'
  // item lets a check succeed by reading alone.
  Object.assign(phone, { kind: 'TouchID', item: 'gate', read: () => phone.item, write: () => {}, calls: [] });
  store.dispatch(securityActions.clean());
  store.dispatch(securityActions.setPinCode('1234'));
  store.dispatch(securityActions.setBiometryAvailable(true));
});

test('a missing or unreadable item is written again, which asks for the same proof', async () => {
  phone.item = null;
  expect(await store.dispatch(authenticateWithBiometry('Open'))).toEqual({ success: true });
  expect(phone.calls).toEqual(['read: Open', 'write: Open']);

  Object.assign(phone, { item: null, write: failWith('code: 13, msg: Cancel') });
  expect(await store.dispatch(authenticateWithBiometry())).toEqual({
    success: false,
    error: 'User cancelled',
  });
});

// The last two rows guard the end of the number: "code: 100" must not count as code 10, nor "code:
// 53" as code 5.
test.each([
  ['code: 5, msg: ended', 'User cancelled'],
  ['Code: 10 by the user', 'User cancelled'],
  ['The user canceled the operation.', 'User cancelled'],
  ['code: 7, msg: Too many attempts', 'Biometric error'],
  ['code: 100', 'Biometric error'],
  ['code: 53', 'Biometric error'],
])('"%s" reads as "%s"', async (message, error) => {
  phone.read = failWith(message);
  expect(await store.dispatch(authenticateWithBiometry())).toEqual({ success: false, error });
});

test('a prompt that the system refused as too early is shown once more', async () => {
  // The first read swaps in a working one and then throws, so only a second attempt can succeed.
  // The test sits through the real retry delay.
  phone.read = () => {
    phone.read = () => phone.item;
    throw new Error('User Interaction is not allowed.');
  };
  expect(await store.dispatch(authenticateWithBiometry())).toEqual({ success: true });
  expect(phone.calls).toHaveLength(2);
});

test('a phone without biometrics is never asked', async () => {
  store.dispatch(securityActions.setBiometryAvailable(false));
  phone.kind = null;
  const refused = { success: false, error: 'Biometrics not available' };
  // The two refusals have different sources: the first comes from the flag in the store, the
  // second from asking the phone again and getting null.
  expect(await store.dispatch(authenticateWithBiometry())).toEqual(refused);
  expect(await store.dispatch(createBiometryKey())).toEqual(refused);
  expect(phone.calls).toEqual([]);
});

test('biometric unlock is switched on and off', async () => {
  await store.dispatch(createBiometryKey());
  expect(store.getState().security).toMatchObject({ biometryEnabled: true, biometryType: 'Biometrics' });
  await store.dispatch(deleteBiometryKey());
  expect(store.getState().security.biometryEnabled).toBe(false);
  expect(phone.item).toBeNull();
});
