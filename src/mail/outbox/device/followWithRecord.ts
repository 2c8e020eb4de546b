import type { Clock } from '@/platform/clock';
import { isSafe, type Letter } from '../letter';
import { getTextLength } from '../saving/draftContent';
import type { LetterRecords } from './letterRecords';

/** The longest that a word is nowhere but in memory. */
const DELAY_MS = 250;
/** Pictures that were pasted make a text of megabytes, which takes its time to be sealed. */
const CHARACTERS_PER_MS = 4000;

/** Keeps the device's record close behind the letter. */
export function followWithRecord(records: LetterRecords, clock: Clock, get: () => Letter) {
  let stop: (() => void) | null = null;
  let written: Letter | null = null;
  let lastWrite = Promise.resolve();
  let isOver = false;

  function write(): Promise<void> {
    stop?.();
    stop = null;
    const letter = get();
    // An account of an older version that hasn't learned its id yet has no place on the device.
    if (isOver || letter === written || !letter.account) return lastWrite;
    written = letter;
    // Nothing stays of a letter in which nobody has written a word.
    const isNothing = letter.place.at === 'screen' && !letter.saving.stored && isSafe(letter);
    const work = isNothing ? records.remove(letter) : records.write(letter);
    lastWrite = work.catch((error) => {
      console.error('[Outbox] A letter could not be kept on the device:', error);
    });
    return lastWrite;
  }

  return {
    /** At once, when there is something new. Resolves when it is there, or can't be. */
    write,
    /** Soon. */
    schedule(): void {
      stop ??= clock.after(Math.max(DELAY_MS, getTextLength(get().form) / CHARACTERS_PER_MS), write);
    },
    /** Whoever goes on with the letter writes it from now on. */
    end(): Promise<void> {
      isOver = true;
      stop?.();
      return lastWrite;
    },
  };
}
