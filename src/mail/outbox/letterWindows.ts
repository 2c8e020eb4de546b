import { mailboxApi } from '@/mail/folders/mailboxApi';
import { waitAtMost } from '@/platform/clock';
import type { WindowLock } from '@/platform/windowLocks';
import type { LetterRecords } from './device/letterRecords';
import { isClosed, isSafe, isUnstored, type Letter } from './letter';
import type { LetterRunner } from './runner/letterRunner';
import type { OutboxSurroundings } from './surroundings';
import type { WrittenLetter } from './writing/writeLetter';

/** The topic under which windows tell each other whose unstored letters have changed. */
const UNSTORED = 'unstored letters';

/** How long another window may take to give a letter away. It may have to cancel its sending, or it may hang. */
const MOVE_PATIENCE_MS = 10_000;
/** How long a letter waits for its running save before it moves. */
const SAVE_PATIENCE_MS = 5000;

/** How long a logout waits for the letters of other windows, and how often it looks at them. */
const OTHERS_PATIENCE_MS = 5000;
const OTHERS_LOOK_MS = 200;

const FIRST_LOOK_MS = 5000;
const LONGEST_LOOK_MS = 300_000;

/** A letter on this device. */
interface KnownLetter {
  /** What another window has written of it to the device. Null once this window has the letter. */
  elsewhere: Letter | null;
  lock?: Promise<WindowLock | null>;
}

interface WindowsOptions {
  app: OutboxSurroundings;
  records: LetterRecords;
  runners: ReadonlyMap<string, LetterRunner>;
  screens: ReadonlyMap<string, WrittenLetter>;
  start: (letter: Letter) => LetterRunner;
  until: (isTrue: () => boolean) => Promise<void>;
  getAccount: () => string;
  /** Called when the letters of other windows have been read. */
  onStep: () => void;
}

/**
 * Each letter belongs to one window, which holds its lock. If another window wants the letter, the first one writes it
 * to the device and releases the lock. If a window dies, the browser releases its locks, and the next window goes on
 * with its letters.
 */
export function createLetterWindows(options: WindowsOptions) {
  const { app, records, runners, screens, start, until, getAccount, onStep } = options;
  const letters = new Map<string, KnownLetter>();
  let lastTaking: Promise<unknown> = Promise.resolve();
  let lookAgain = () => {};

  /** Also true for a letter that has ended, until its last state is on the device. */
  const isHere = (id: string) => letters.get(id)?.elsewhere === null;

  const request = (how: 'tryLock' | 'takeLock', id: string): Promise<WindowLock | null> =>
    app.windows[how](`letter:${id}`, { onWanted: () => void giveAway(id) });

  const tell = ({ account }: Letter) => app.windows.tellWindows(UNSTORED, account);

  async function giveAway(id: string): Promise<void> {
    // The letter may just be being read from the device.
    if (!runners.has(id)) await lastTaking;
    const runner = runners.get(id);
    if (!runner) return;
    runner.keepOffScreen();
    if (runner.get().place.at === 'screen') await screens.get(id)?.moveAway();
    // A letter that is being sent is first taken back, as by Undo. If it was sent already, it ends here.
    runner.hear({ type: 'undoPressed' });
    await until(() => ['closed', 'returning', 'done'].includes(runner.get().place.at));
    runner.hear({ type: 'awaited' });
    const saved = until(() => !runner.get().saving.isUnderWay);
    await waitAtMost(app.clock, SAVE_PATIENCE_MS, saved, undefined);
    await runner.release();
    // The other window may have died before it could take the letter.
    app.clock.after(FIRST_LOOK_MS, () => lookAgain());
  }

  /**
   * Reads the letter once this window has its lock, and starts a runner for it. False if another window keeps the letter,
   * or if it has ended. One is taken after the other, because a window must request each lock only once.
   */
  function take({ account, id }: Letter, how: 'tryLock' | 'takeLock'): Promise<boolean> {
    const taking = lastTaking.then(async () => {
      if (isHere(id)) return false;
      const requested = request(how, id);
      const lock = await waitAtMost(app.clock, MOVE_PATIENCE_MS, requested, undefined);
      if (lock === undefined) {
        void requested.then((late) => late?.release());
        throw new Error('Another window doesn’t let go of the letter');
      }
      const letter = lock && (await records.read({ account, id }).catch(() => null));
      if (letter) {
        letters.set(id, { elsewhere: null, lock: requested });
        start(letter);
      } else if (lock) {
        letters.delete(id);
        lock.release();
        onStep();
      }
      return letter !== null;
    });
    lastTaking = taking.catch(() => {});
    return taking;
  }

  async function knowFolders(): Promise<boolean> {
    const hasFolders = () => app.getState().mailbox.data.length > 0;
    if (!hasFolders()) {
      await app.dispatch(mailboxApi.endpoints.getMailboxes.initiate({ mailbox: '' }, { subscribe: false }));
    }
    return hasFolders();
  }

  const listForeign = (account = getAccount()) => records.list(account, isHere);

  /** Whether another window has a letter of the account that isn't safe yet. */
  async function isUnsafeElsewhere(account: string): Promise<boolean> {
    const found = await listForeign(account).catch(() => ({ letters: [] }));
    for (const { id } of found.letters.filter((letter) => !isSafe(letter))) {
      const lock = await request('tryLock', id);
      if (!lock) return true;
      lock.release();
    }
    return false;
  }

  return {
    tell,

    /** For a letter that begins here. No other window can know it yet. */
    hold(id: string): void {
      letters.set(id, { elsewhere: null, lock: request('tryLock', id) });
    },

    /** The letter's last state is on the device, so another window may have it. */
    release(letter: Letter): void {
      void letters.get(letter.id)?.lock?.then((lock) => lock?.release());
      letters.delete(letter.id);
      tell(letter);
    },

    /** Waits until the account's letters in other windows are safe, but not for long. */
    async waitForOthers(account: string): Promise<void> {
      let isOver = false;
      const stop = app.clock.after(OTHERS_PATIENCE_MS, () => {
        isOver = true;
      });
      while (!isOver && (await isUnsafeElsewhere(account))) {
        await new Promise<void>((resolve) => void app.clock.after(OTHERS_LOOK_MS, resolve));
      }
      stop();
    },

    /** Letters of other windows that the service's list of drafts doesn't show, for example without a network. */
    getUnstored: (): readonly Letter[] =>
      [...letters.values()].flatMap(({ elsewhere }) =>
        elsewhere?.account === getAccount() && isUnstored(elsewhere) ? [elsewhere] : [],
      ),

    /** Looks for a letter among those of other windows, and moves it to this one. */
    async fetch(isWanted: (letter: Letter) => boolean): Promise<LetterRunner | null> {
      const found = await listForeign().catch(() => ({ letters: [] }));
      const letter = found.letters.find((known) => known.place.at !== 'done' && isWanted(known));
      if (!letter) return null;
      const isTaken = await take(letter, 'takeLock');
      const runner = runners.get(letter.id);
      if (!runner) return null;
      // Its window may have died before it could give the letter away properly.
      const isOnScreen = runner.get().place.at === 'screen';
      if (isTaken && !isClosed(runner.get())) runner.hear({ type: isOnScreen ? 'awaited' : 'resumed' });
      return runner;
    },

    /** Goes on with the account's letters that no other window has. Looks again when another window may have died. */
    lookAfterLetters(): () => void {
      const account = getAccount();
      let hasEnded = false;
      let isLooking = false;
      let isWanted = false;
      let delay = FIRST_LOOK_MS;
      let stopTimer = () => {};

      /** True if there are letters that belong to other windows or can't be read yet. */
      async function adopt(): Promise<boolean> {
        const found = await listForeign(account);
        for (const id of letters.keys()) if (!isHere(id)) letters.delete(id);
        for (const letter of found.letters) {
          if (!isHere(letter.id)) letters.set(letter.id, { elsewhere: letter });
        }
        onStep();
        let isSomethingLeft = !found.isComplete;
        // Without the ids of the folders, the draft of an unanswered save isn't found, and the letter would be stored
        // twice.
        if (found.letters.length > 0 && !(await knowFolders())) return true;
        for (const letter of found.letters) {
          const runner = (await take(letter, 'tryLock')) ? runners.get(letter.id) : undefined;
          if (!runner) isSomethingLeft = true;
          runner?.hear({ type: 'resumed' });
          if (hasEnded) return false;
          // One after the other, so that they are stored in the order of their age. Another window may take one over
          // meanwhile.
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
        // Another look was requested while this one was running.
        if (isWanted) return look();
        if (hasEnded || !isSomethingLeft) return;
        stopTimer = app.clock.after(delay, () => void look());
        delay = Math.min(delay * 2, LONGEST_LOOK_MS);
      }

      for (const runner of runners.values()) if (runner.get().account === account) runner.welcomeWriter();
      lookAgain = () => void look();
      lookAgain();
      const endings = [
        app.connectivity.listen((isOnline) => isOnline && void look()),
        app.appState.listen((state) => state === 'active' && void look()),
        app.windows.listenToWindows(UNSTORED, (writer) => writer === account && void look()),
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
