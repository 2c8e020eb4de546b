import { secp256k1 } from '@noble/curves/secp256k1.js';

/**
 * The table that speeds up every key and signature is computed at the first of them, all of it at once, while a phone
 * stands still. A window of 4 takes an eighth of the points of the usual 8, and is little slower afterwards.
 */
secp256k1.Point.BASE.precompute(4);

export { secp256k1 };
