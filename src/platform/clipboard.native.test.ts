/*
 * Tests the clipboard functions against a pretended phone, whose clipboard reads as empty while
 * the window is not in front. The mock of `AppState` keeps the module's listeners, and
 * `putInFront` calls them to move the window. Copied texts land in one list, each marked with the
 * way it took.
 */
import { expect, test, vi } from 'vitest';
import { readClipboard, writeClipboard } from './clipboard.native';

/** A phone lets only the window in front read its clipboard. */
const phone = vi.hoisted(() => ({ isInFront: true, listeners: new Map<string, () => void>() }));

vi.mock('react-native', () => ({
  AppState: { addEventListener: (type: string, listener: () => void) => phone.listeners.set(type, listener) },
}));
const copied = vi.hoisted(() => [] as string[]);
vi.mock('expo-clipboard', () => ({
  getStringAsync: async () => (phone.isInFront ? '123456' : ''),
  setStringAsync: async (text: string) => {
    if (text.length > 1_000_000) throw new Error('The text is too long');
    // `push` returns the new length, so this resolves to true.
    return copied.push(`shown: ${text}`) > 0;
  },
}));
vi.mock('./phoneModule.native', () => ({
  phoneModule: { copySecret: async (text: string) => void copied.push(`hidden: ${text}`) },
}));

const putInFront = (isInFront: boolean) => {
  phone.isInFront = isInFront;
  phone.listeners.get(isInFront ? 'focus' : 'blur')?.();
};

test('a code copied elsewhere is read when the window is back in front', async () => {
  expect(await readClipboard()).toBe('123456');
  putInFront(false);
  // The window is behind now: a read that didn't wait would give an empty text.
  const code = readClipboard();
  await Promise.resolve();
  putInFront(true);
  expect(await code).toBe('123456');
});

test('a copied secret is marked, so that the phone shows no preview of it', async () => {
  expect(await writeClipboard('alice@vorlix.example')).toBe(true);
  expect(await writeClipboard('words', { isSecret: true })).toBe(true);
  expect(copied).toEqual(['shown: alice@vorlix.example', 'hidden: words']);
});

test('a text that the phone refuses counts as not copied', async () => {
  // Five characters times 300,000 make 1,500,000, above the mock's limit of 1,000,000.
  expect(await writeClipboard('long '.repeat(300_000))).toBe(false);
});
