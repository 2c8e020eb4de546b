import type { Clock } from '@/platform/clock';
import { findCopy, UncertainCopyError } from '../copies/findCopy';
import type { LetterAtWork } from './work';

export const pause = (clock: Clock, milliseconds: number) =>
  new Promise<void>((resolve) => {
    clock.after(milliseconds, resolve);
  });

/** When to look, and how many looks without a find are believed. */
interface Patience {
  looksAfterMs: readonly number[];
  enough: number;
}

/** The service may still be storing what arrived at the last moment, and the network may be back soon. */
const AFTER_LOST_ANSWER: Patience = { looksAfterMs: [0, 2000, 4000], enough: 2 };
/** The request was broken off with the application, and the service may have had all of it a moment before. */
const AFTER_KILL: Patience = { looksAfterMs: [0, 2000, 4000, 8000, 16_000], enough: 5 };

/**
 * Nobody is told that a letter failed, and writes it again, while it lies in Sent Mail. It ends in "copyFound",
 * "copyMissing" or "copyUnclear".
 */
export async function lookForCopy(work: LetterAtWork, isPatient: boolean): Promise<void> {
  const { looksAfterMs, enough } = isPatient ? AFTER_KILL : AFTER_LOST_ANSWER;
  const { place, folders } = work.get();
  if (place.at !== 'sending' || !folders.sent) return work.hear({ type: 'copyUnclear' });
  let looks = 0;
  for (const delay of looksAfterMs) {
    await pause(work.app.clock, delay);
    try {
      const copy = await findCopy(work, folders.sent, place.trace);
      if (copy) return work.hear({ type: 'copyFound', copy: { id: copy.id, mailbox: copy.mailbox } });
      looks += 1;
    } catch (error) {
      if (error instanceof UncertainCopyError) return work.hear({ type: 'copyUnclear' });
      console.debug('[Outbox] Sent Mail can’t be read:', error);
    }
    if (looks === enough) break;
  }
  work.hear({ type: looks > 0 ? 'copyMissing' : 'copyUnclear' });
}
