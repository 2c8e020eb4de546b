import { randomBytes } from '@/platform/random';
import { getSecureItem, getSecureKeys, setSecureItem } from '@/platform/secureStore';

/**
 * The key of this name in the device's key store, created at the first call. It encrypts what the device keeps of an
 * account. Throws if the key store doesn't answer.
 */
export function getDeviceKey(name: string): string {
  // If the key store failed at the start, `getSecureKeys` reads it again.
  const known = getSecureItem(name) ?? (getSecureKeys().includes(name) ? getSecureItem(name) : undefined);
  if (known) return known;
  // A new key would replace the existing one, and what it has encrypted could never be read again.
  if (getSecureKeys().includes(name)) throw new Error('The key store doesn’t answer yet');
  const key = Array.from(randomBytes(16), (byte) => byte.toString(16).padStart(2, '0')).join('');
  setSecureItem(name, key);
  return key;
}
