import { sha256 as hash } from '@noble/hashes/sha2.js';
import { utf8ToBytes } from '@noble/hashes/utils.js';

/** For searches that compute many hashes. This is the fastest way on the device without another thread. */
export const sha256 = (text: string): Uint8Array => hash(utf8ToBytes(text));
