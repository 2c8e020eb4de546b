import { sha256 as hash } from '@noble/hashes/sha2.js';
import { utf8ToBytes } from '@noble/hashes/utils.js';

/** Made for long searches: as fast as the device can hash without another thread. */
export const sha256 = (text: string): Uint8Array => hash(utf8ToBytes(text));
