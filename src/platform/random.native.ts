/*
 * Fills a new array of the given length with random bytes from the native crypto library.
 */
import { randomFillSync } from 'react-native-quick-crypto';

export function randomBytes(length: number): Uint8Array<ArrayBuffer> {
  return randomFillSync(new Uint8Array(length));
}
