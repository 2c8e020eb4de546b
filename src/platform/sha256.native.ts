/*
 * Hashes text to SHA-256 bytes with the phone's native crypto library.
 */
import { createHash } from 'react-native-quick-crypto';

export const sha256 = (text: string): Uint8Array => createHash('sha256').update(text).digest();
