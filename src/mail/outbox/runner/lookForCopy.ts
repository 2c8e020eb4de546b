import type { Clock } from '@/platform/clock';
import { findCopy } from '../copies/findCopy';
import type { LetterAtWork } from './work';

export const pause = (clock: Clock, milliseconds: number) =>
  new Promise<void>((resolve) => {
    clock.after(milliseconds, resolve);
  });

/** The wait before each search. The search ends after `enough` answers without the letter. */
interface Patience {
  looksAfterMs: readonly number[];
  enough: number;
}

/** The service may still be storing the letter, and the network may return soon. */
const AFTER_LOST_ANSWER: Patience = { looksAfterMs: [0, 2000, 4000], enough: 2 };
/**
 * The connection broke when the application was killed. The service may have received the whole letter just before.
 */
const AFTER_KILL: Patience = { looksAfterMs: [0, 2000, 4000, 8000, 16_000], enough: 5 };

/**
 * Searches Sent Mail for a letter whose answer was lost. Otherwise the user would be told that it failed, and would
 * send it twice. Ends in "copyFound", "copyMissing" or "copyUnclear".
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
      console.debug('[Outbox] Sent Mail can’t be read:', error);
    }
    if (looks === enough) break;
  }
  work.hear({ type: looks > 0 ? 'copyMissing' : 'copyUnclear' });
}
