/*
 * Searches for a number that, hashed with SHA-256 behind a given seed, yields enough leading zero
 * bits. The parameters are checked first; then nonces are tried from 0 upwards in short slices,
 * with a pause after each so that other work can run. Failures are thrown as PowError, whose
 * reason tells callers the cases apart.
 */
import { sha256 } from '@/platform/sha256';

type PowFailure = 'unsupported' | 'malformed' | 'timeout' | 'aborted';

export class PowError extends Error {
  override name = 'PowError';

  constructor(
    readonly reason: PowFailure,
    message: string,
  ) {
    super(message);
  }
}

interface PowOptions {
  timeoutMs?: number;
  signal?: AbortSignal;
  onProgress?: (nonce: number) => void;
}

/** How long one slice of the search takes: half a frame, so that the screen stays smooth. */
const SLICE_MS = 8;
const MAX_NONCES_PER_SLICE = 2000;
const NONCES_PER_CLOCK_READING = 50;

/** Finds a nonce whose hash with the seed begins with the required number of zero bits. */
export async function solvePow(params: Record<string, unknown>, options: PowOptions = {}): Promise<string> {
  const { alg, seed, difficulty } = params;
  const { timeoutMs = 20_000, signal, onProgress } = options;
  if (alg !== 'sha256') throw new PowError('unsupported', `unsupported pow alg: ${alg}`);
  if (typeof seed !== 'string' || !seed || typeof difficulty !== 'number' || !isSolvable(difficulty)) {
    throw new PowError('malformed', 'pow params missing seed or difficulty');
  }

  const deadline = Date.now() + timeoutMs;
  for (let nonce = 0; ; ) {
    const sliceStart = nonce;
    const sliceEnd = Date.now() + SLICE_MS;
    // Each slice tries at least one nonce, so the search advances even on a slow device. The clock
    // is read only when the nonce is a multiple of 50, as reading it for each hash would cost
    // time.
    do {
      if (leadingZeroBits(sha256(`${seed}:${nonce}`)) >= difficulty) return String(nonce);
      nonce += 1;
    } while (
      nonce - sliceStart < MAX_NONCES_PER_SLICE &&
      (nonce % NONCES_PER_CLOCK_READING !== 0 || Date.now() < sliceEnd)
    );

    // Signal and deadline are looked at only between slices. A nonce found in the first slice is
    // therefore returned even if the signal was aborted beforehand.
    if (signal?.aborted) throw new PowError('aborted', 'pow solve aborted');
    if (Date.now() > deadline) {
      throw new PowError('timeout', `pow solve exceeded ${timeoutMs}ms at difficulty ${difficulty}`);
    }
    onProgress?.(nonce);
    // A timer, unlike a promise that is already resolved, lets other timers and events run before
    // the next slice.
    await new Promise((resolve) => setTimeout(resolve, 0));
  }
}

const isSolvable = (difficulty: number) => Number.isFinite(difficulty) && difficulty > 0;

export function leadingZeroBits(digest: Uint8Array): number {
  const firstSetByte = digest.findIndex((byte) => byte !== 0);
  // Math.clz32 counts in 32 bits, so 24 is taken off for a byte. For the bytes 0, 1 that gives 8 +
  // 31 - 24 = 15; a digest of zeros alone counts in full.
  return firstSetByte < 0 ? digest.length * 8 : firstSetByte * 8 + Math.clz32(digest[firstSetByte] ?? 0) - 24;
}
