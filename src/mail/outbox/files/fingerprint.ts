import { bytesToHex } from '@noble/hashes/utils.js';
import { sha256 } from '@/platform/sha256';

const PIECE = 256 * 1024;

/** A hash of a file, given in base64. It pauses between pieces, so that the user can go on typing. */
export async function getFingerprint(base64: string): Promise<string> {
  const pieces: string[] = [];
  for (let start = 0; start < base64.length; start += PIECE) {
    if (start > 0) await new Promise((resolve) => setTimeout(resolve, 0));
    pieces.push(bytesToHex(sha256(base64.slice(start, start + PIECE))));
  }
  return bytesToHex(sha256(pieces.join()));
}
