import { mailboxApi } from '@/mail/folders/mailboxApi';
import { waitAtMost } from '@/platform/clock';
import type { WindowLock } from '@/platform/windowLocks';
import type { Letter } from '../letter';
import type { LetterRunner } from '../runner/letterRunner';
import type { OutboxSurroundings } from '../surroundings';
import type { WrittenLetter } from '../writing/writeLetter';
import { takeOverFormerCopies } from './formerCopies';
import type { LetterRecords } from './letterRecords';

const toLockName = (id: string) => `letter:${id}`;

/** Another window may have to take a letter back first, or may stand still. */
const MOVE_PATIENCE_MS = 10_000;
/** A save that is under way may end before the letter moves. */
const SAVE_PATIENCE_MS = 5000;

const FIRST_LOOK_MS = 5000;
const LONGEST_LOOK_MS = 300_000;

interface WindowsOptions {
  app: OutboxSurroundings;
  records: LetterRecords;
  runners: ReadonlyMap<string, LetterRunner>;
  screens: ReadonlyMap<string, WrittenLetter>;
  start: (letter: Letter) => LetterRunner;
  until: (isTrue: () => boolean) => Promise<void>;
  getAccount: () => string;
}

/**
 * A letter exists once on the device. The window that shows or sends it holds its lock; another one that wants it gets it
 * with its last words. One that nobody holds, after a kill or when a window has died, is looked after by the next window.
 */
export function createLetterWindows(options: WindowsOptions) {
  const { app, records, runners, screens, start, until, getAccount } = options;
  const locks = new Map<string, WindowLock>();
  /** Until the last of them is written, they belong to this window. */
  const own = new Set<string>();
  /** Another window has asked for them in vain so far. */
  const wanted = new Set<string>();
  const acquiring = new Map<string, Promise<LetterRunner | null>>();

  const wish = (id: string) => ({ onWanted: () => void giveAway(id) });

  /** Nobody else has heard of a letter that begins here. */
  async function hold(id: string): Promise<void> {
    own.add(id);
    const lock = await app.windows.tryLock(toLockName(id), wish(id));
    if (lock && own.has(id)) locks.set(id, lock);
    else lock?.release();
  }

  function release(id: string): void {
    locks.get(id)?.release();
    locks.delete(id);
    own.delete(id);
    wanted.delete(id);
  }

  async function giveAway(id: string): Promise<void> {
    const runner = runners.get(id);
    if (!runner) {
      // It is just being read, or written for the last time.
      wanted.add(id);
      return;
    }
    runner.keepOffScreen();
    if (runner.get().place.at === 'screen') await screens.get(id)?.moveAway();
    // One that is being sent is taken back first, as Undo does. One that has left ends here.
    runner.hear({ type: 'undoPressed' });
    await until(() => ['closed', 'returning', 'done'].includes(runner.get().place.at));
    runner.hear({ type: 'awaited' });
    const saved = until(() => !runner.get().saving.isUnderWay);
    await waitAtMost(app.clock, SAVE_PATIENCE_MS, saved, undefined);
    await runner.release();
  }

  /** The letter as it lies on the device once this window holds it; null when it has come to its end by then. */
  async function take({ account, id }: Letter, lock: WindowLock): Promise<LetterRunner | null> {
    const letter = await records.read({ account, id }).catch(() => null);
    if (!letter) {
      lock.release();
      return null;
    }
    locks.set(id, lock);
    own.add(id);
    const runner = start(letter);
    if (wanted.delete(id)) void giveAway(id);
    return runner;
  }

  /** Whoever asks for the same letter meanwhile gets the same answer. */
  function acquire(letter: Letter, getLock: () => Promise<WindowLock | null>): Promise<LetterRunner | null> {
    const known = acquiring.get(letter.id);
    if (known) return known;
    const work = getLock()
      .then((lock) => lock && take(letter, lock))
      .finally(() => acquiring.delete(letter.id));
    acquiring.set(letter.id, work);
    return work;
  }

  async function knowFolders(): Promise<boolean> {
    const hasFolders = () => app.getState().mailbox.data.length > 0;
    if (!hasFolders()) {
      await app.dispatch(mailboxApi.endpoints.getMailboxes.initiate({ mailbox: '' }, { subscribe: false }));
    }
    return hasFolders();
  }

  const listForeign = (account = getAccount()) => records.list(account, (id) => own.has(id));

  return {
    hold,
    release,

    /** Of the letters that other windows hold, the one that is wanted: it moves here. */
    async fetch(isWanted: (letter: Letter) => boolean): Promise<LetterRunner | null> {
      const { letters } = await listForeign().catch(() => ({ letters: [] }));
      const letter = letters.find(isWanted);
      if (!letter) return null;
      const runner = await acquire(letter, async () => {
        const taking = app.windows.takeLock(toLockName(letter.id), wish(letter.id));
        const lock = await waitAtMost(app.clock, MOVE_PATIENCE_MS, taking, null);
        if (lock) return lock;
        void taking.then((late) => late.release());
        throw new Error('Another window doesn’t let go of the letter');
      });
      // Its window has died before it could let go of the letter.
      if (runner && !['closed', 'returning'].includes(runner.get().place.at))
        runner.hear({ type: 'resumed' });
      return runner;
    },

    /** What the account has left on the device goes on: at once, and as soon as no other window has it any more. */
    lookAfterLetters(): () => void {
      const account = getAccount();
      let hasEnded = false;
      let isLooking = false;
      let isWanted = false;
      let delay = FIRST_LOOK_MS;
      let stopTimer = () => {};

      /** True when some of them belong to other windows, or can't be read yet. */
      async function adopt(): Promise<boolean> {
        await takeOverFormerCopies(account, records);
        const { letters, isComplete } = await listForeign(account);
        let isSomethingLeft = !isComplete;
        // Without its folders, a letter that is there already would be stored again.
        if (letters.length > 0 && !(await knowFolders())) return true;
        for (const letter of letters) {
          const runner = await acquire(letter, () =>
            app.windows.tryLock(toLockName(letter.id), wish(letter.id)),
          );
          if (!runner) isSomethingLeft = true;
          runner?.hear({ type: 'resumed' });
          if (hasEnded) return false;
          // The oldest comes first in Drafts as well. Another window may take it over meanwhile.
          if (runner) await until(() => !runners.has(letter.id) || !runner.get().saving.isUnderWay);
        }
        return isSomethingLeft;
      }

      async function look(): Promise<void> {
        isWanted = true;
        if (isLooking || hasEnded) return;
        isLooking = true;
        isWanted = false;
        stopTimer();
        const isSomethingLeft = await adopt().catch((error) => {
          console.warn('[Outbox] The letters on the device can’t be read:', error);
          return true;
        });
        isLooking = false;
        // Something has happened since it began.
        if (isWanted) return look();
        if (hasEnded || !isSomethingLeft) return;
        stopTimer = app.clock.after(delay, () => void look());
        delay = Math.min(delay * 2, LONGEST_LOOK_MS);
      }

      for (const runner of runners.values()) if (runner.get().account === account) runner.welcomeWriter();
      void look();
      const endings = [
        app.connectivity.listen((isOnline) => isOnline && void look()),
        app.appState.listen((state) => state === 'active' && void look()),
      ];
      return () => {
        hasEnded = true;
        stopTimer();
        for (const end of endings) end();
      };
    },
  };
}

export type LetterWindows = ReturnType<typeof createLetterWindows>;
