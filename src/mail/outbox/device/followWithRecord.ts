import type { Clock } from '@/platform/clock';
import { getTextLength } from '../drafts/draftContent';
import { isSafe, isUnstored, type Letter } from '../letter';
import type { LetterRecords } from './letterRecords';

/** How long a change may be in memory only. */
const DELAY_MS = 250;
/**
 * Pasted pictures make a text of several megabytes, which takes long to encrypt. So long texts are written less often.
 */
const CHARACTERS_PER_MS = 4000;

interface FollowOptions {
  records: LetterRecords;
  clock: Clock;
  get: () => Letter;
  /** Called when other windows have to show the letter in their list of drafts, or to remove it. */
  onUnstoredChange: () => void;
}

/** Writes a letter to the device soon after each change. */
export function followWithRecord({ records, clock, get, onUnstoredChange }: FollowOptions) {
  let stop: (() => void) | null = null;
  let written: Letter | null = null;
  let lastWrite = Promise.resolve();
  let wasUnstored = isUnstored(get());
  let isOver = false;

  function write(): Promise<void> {
    stop?.();
    stop = null;
    const letter = get();
    // An account that an older version has added may not know its id yet. Then its letters can't be stored on the
    // device.
    if (isOver || letter === written || !letter.account) return lastWrite;
    written = letter;
    // An empty letter needs no record.
    const isNothing = letter.place.at === 'screen' && !letter.saving.stored && isSafe(letter);
    const work = isNothing ? records.remove(letter) : records.write(letter);
    lastWrite = work.then(
      () => {
        const hasChanged = isUnstored(letter) !== wasUnstored;
        wasUnstored = isUnstored(letter);
        if (hasChanged) onUnstoredChange();
      },
      (error) => console.error('[Outbox] A letter could not be kept on the device:', error),
    );
    return lastWrite;
  }

  return {
    /** Writes at once if something has changed. Resolves when that is done or has failed. */
    write,
    /** Writes after a short time. */
    schedule(): void {
      stop ??= clock.after(Math.max(DELAY_MS, getTextLength(get().form) / CHARACTERS_PER_MS), write);
    },
    /** Writes nothing any more, because another window may do so now. Resolves after the last write. */
    end(): Promise<void> {
      isOver = true;
      stop?.();
      return lastWrite;
    },
  };
}
