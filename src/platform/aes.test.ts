/*
 * Checks that the browser's and the phone's AES modules can read each other's output and treat
 * wrong input alike, with Node's crypto in place of the phone's library.
 */
import { describe, expect, test, vi } from 'vitest';
import * as browser from './aes';
import * as phone from './aes.native';

// The phone's library offers Node's functions, and adds its own conversions.
vi.mock('react-native-quick-crypto', async () => ({
  ...(await import('node:crypto')),
  Buffer,
  // A Node buffer may be a view into a larger shared one, so only its own range is copied.
  toArrayBuffer: ({ buffer, byteOffset, byteLength }: Uint8Array) =>
    buffer.slice(byteOffset, byteOffset + byteLength),
  bufferToString: (buffer: ArrayBuffer, encoding: 'hex') => Buffer.from(buffer).toString(encoding),
}));

const KEY = new TextEncoder().encode('0123456789abcdef0123456789abcdef');
const IV = new Uint8Array(16).fill(7);

describe.each([
  ['the browser', browser, phone],
  ['the phone', phone, browser],
])('a text encrypted by %s', (_side, own, other) => {
  // The second text fills one block of 16 bytes exactly, so its padding takes a block of its own.
  test.each(['', 'sixteen bytes!!!', 'Größe 🔒 '.repeat(9_000)])('is decrypted by the other', (text) => {
    expect(other.decryptAesCbc(own.encryptAesCbc(text, KEY, IV), KEY, IV)).toBe(text);
  });

  test('is not readable with another key, and bytes that are no text become "\\ufffd"', () => {
    const sealed = own.encryptAesCbc('sixteen bytes!!!', KEY, IV);
    expect(() =>
      own.decryptAesCbc(
        sealed,
        KEY.map((byte) => byte ^ 1),
        IV,
      ),
    ).toThrow();
    // In CBC, a bit changed in the IV changes the same bit of the first block only. The padding in
    // the second block stays valid, so nothing throws, but "s" (0x73) becomes 0xF3, which is no
    // text here.
    const garbled = own.decryptAesCbc(
      sealed,
      KEY,
      IV.map((byte) => byte ^ 128),
    );
    expect(garbled).toContain('\ufffd');
  });
});
