import type { Clock } from '@/platform/clock';
import type { LetterCopy, UnsavedLetter } from './letterCopy';

/** The longest that a word is nowhere but in memory. */
const DELAY_MS = 250;
/** Pictures that were pasted make a text of megabytes, which takes its time to be written down. */
const CHARACTERS_PER_MS = 4000;

/** Keeps the device's copy close behind the letter. `describe` has nothing to say of a letter without a word. */
export function followWithCopy(copy: LetterCopy, clock: Clock, describe: () => UnsavedLetter | null) {
  let stop: (() => void) | null = null;

  function cancel(): void {
    stop?.();
    stop = null;
  }

  function write(): void {
    cancel();
    const letter = describe();
    if (letter) copy.keep(letter);
    else copy.remove();
  }

  return {
    cancel,
    write,
    /** Soon, for a text of that length. */
    schedule(length: number): void {
      stop ??= clock.after(Math.max(DELAY_MS, length / CHARACTERS_PER_MS), write);
    },
    /** What waits to be written is written now. */
    flush(): void {
      if (stop) write();
    },
    remove(): void {
      cancel();
      copy.remove();
    },
  };
}
