/*
 * Runs the phone's biometric functions against a pretended key store that counts its prompts and
 * can be told to fail. Each test starts with one stored item and a count of zero. The last cases
 * check in which words a failure reaches the caller.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { readBiometricItem, removeBiometricItem, writeBiometricItem } from './biometrics.native';

/**
 * Android's key store. It asks for a finger only for items stored with that option. After a new finger was enrolled,
 * the old item reads as absent and shows no prompt.
 */
const keyStore = vi.hoisted(() => ({
  items: new Map<string, { value: string; isGuarded: boolean }>(),
  prompts: 0,
  failure: '',
}));

vi.mock('expo-secure-store', () => {
  const ask = () => {
    keyStore.prompts += 1;
    if (keyStore.failure) throw new Error(keyStore.failure);
  };
  return {
    canUseBiometricAuthentication: () => true,
    getItemAsync: async (key: string) => {
      const stored = keyStore.items.get(key);
      if (stored?.isGuarded) ask();
      return stored?.value ?? null;
    },
    setItemAsync: async (key: string, value: string, options: { requireAuthentication?: boolean }) => {
      // An item stored without the option would be read without a prompt, so the count of 1 in the
      // first test also proves that writing passes it.
      const isGuarded = options.requireAuthentication === true;
      if (isGuarded) ask();
      keyStore.items.set(key, { value, isGuarded });
    },
    deleteItemAsync: async (key: string) => {
      keyStore.items.delete(key);
    },
  };
});

const item = { service: 'gate', userName: 'biometry' };
const prompt = { title: 'Confirm access', cancel: 'Cancel' };

beforeEach(async () => {
  // This comes first, because the write below prompts too and would throw the failure of the
  // former case.
  keyStore.failure = '';
  await writeBiometricItem(item, 'secret');
  // The write itself has raised the count to 1.
  keyStore.prompts = 0;
});

test('reading the item asks for a finger', async () => {
  expect([await readBiometricItem(item, prompt), keyStore.prompts]).toEqual(['secret', 1]);
});

test('a missing item shows no prompt', async () => {
  await removeBiometricItem(item);
  expect([await readBiometricItem(item, prompt), keyStore.prompts]).toEqual([null, 0]);
});

// The first text gets the number 13 put in front. The second keeps its own 5, since it lacks the
// words "user canceled". The third gets a new beginning, and the last passes unchanged.
test.each([
  ['Could not Authenticate the user: User canceled the authentication. Cancel', /code: 13\b/],
  ['Could not Authenticate the user: Unknown error (code: 5). Canceled', /code: 5\b/],
  ['Cannot display biometric prompt when the app is not in the foreground', /interaction is not allowed/],
  ['Could not Authenticate the user: Lockout. Too many attempts', /Lockout/],
])('"%s" reaches the caller as %s', async (failure, message) => {
  keyStore.failure = failure;
  await expect(readBiometricItem(item, prompt)).rejects.toThrow(message);
});
