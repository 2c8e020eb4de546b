import { secp256k1 } from '@noble/curves/secp256k1.js';

/**
 * The first key or signature computes a table that speeds up all later ones, and blocks the phone meanwhile. A window
 * of 4 needs an eighth of the usual 8's points, and is only a little slower afterwards.
 */
secp256k1.Point.BASE.precompute(4);

export { secp256k1 };
