import { getAuthEpoch } from '@/accounts/accountGuard';
import type { MessageRow } from '@/mail/records';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { releaseLentFiles, sweepLentFiles } from '@/platform/lentFiles';
import { createSignal } from '@/platform/signal';
import { createAnnouncedCopies } from './copies/announcedCopies';
import { createNamedCopies } from './copies/namedCopies';
import { createLetterRecords } from './device/letterRecords';
import { getRouteReference } from './drafts/draftPayload';
import { generateUUID } from './generateUUID';
import { beginLetter, findFolders, isBusy, isClosed, isSafe, type Letter } from './letter';
import type { LetterScreen } from './letterScreen';
import { createLetterWindows } from './letterWindows';
import { createBegunAnswers } from './opening/begunAnswers';
import { createLetterOpening } from './opening/openLetter';
import { getMarkOfDraft } from './requests/letterMark';
import { createUnstoredRows } from './rows/unstoredRows';
import { createLetterRunner, type LetterRunner } from './runner/letterRunner';
import { isSignedIn } from './runner/work';
import type { OutboxSurroundings } from './surroundings';
import type { ComposerForm } from './types';
import { type WrittenLetter, writeLetter } from './writing/writeLetter';

/** The topic under which a window tells the others whose letters the user has given up. */
const GIVEN_UP = 'letters given up';

/** The topic under which a window that logs out an account asks the others to finish its letters. */
const FINISH = 'finish letters';

/**
 * Looks after all letters of this device, from the first word until the service has them. To show, open, answer or
 * delete a letter, ask the outbox first: it may have a newer version than the service.
 */
export function createOutbox(app: OutboxSurroundings) {
  const records = createLetterRecords(app.records);
  const named = createNamedCopies(app.getState);
  const announced = createAnnouncedCopies();
  const rows = createUnstoredRows();
  const answers = createBegunAnswers();
  const isLeaving = createSignal(false);
  const runners = new Map<string, LetterRunner>();
  const screens = new Map<string, WrittenLetter>();
  const waiting = new Set<() => void>();
  /**
   * How many letters have ended. If another one ends while a draft is being read, the draft may have changed or gone.
   */
  let ended = 0;

  const list = () => [...runners.values()];
  const listOf = (account: string) => list().filter((runner) => runner.get().account === account);
  const getAccount = () => getAuthEpoch(app.getState) ?? '';

  function onStep(): void {
    const own = list().map((runner) => runner.get());
    rows.show([...windows.getUnstored(), ...own.filter(isClosed)]);
    for (const look of [...waiting]) look();
  }

  /** Resolves as soon as the condition is true. */
  const until = (isTrue: () => boolean) =>
    new Promise<void>((resolve) => {
      const look = () => {
        if (!isTrue()) return;
        waiting.delete(look);
        resolve();
      };
      waiting.add(look);
      look();
    });

  function start(letter: Letter): LetterRunner {
    const runner = createLetterRunner(letter, {
      app,
      records,
      named,
      announced,
      isLeaving,
      onStep,
      open: (known) => void opening.openFromNotice(known),
      onEnd: (last) => {
        const { id } = last;
        // Nothing of an account stays on the device after it has left.
        if (isSignedIn({ app, get: () => last })) answers.note(last);
        runners.delete(id);
        screens.delete(id);
        ended += 1;
        onStep();
      },
      tellWindows: (known) => windows.tell(known),
      onWritten: (last) => windows.release(last),
    });
    runners.set(letter.id, runner);
    for (const own of [letter.draft, ...letter.olderDrafts]) if (own) named.add(own);
    return runner;
  }

  const windows = createLetterWindows({ app, records, runners, screens, start, until, getAccount, onStep });
  const opening = createLetterOpening({
    app,
    answers,
    named,
    rows,
    windows,
    until,
    list,
    getAccount,
    countEnded: () => ended,
  });

  /** Begins a letter when its composer reports the form for the first time. */
  function begin({ mode, data = {}, letterId }: ComposerRouteParams, form: ComposerForm): LetterRunner {
    const { replaceDraftId, mailboxId } = data;
    const id = letterId && !runners.has(letterId) ? letterId : generateUUID();
    const reference = getRouteReference(mode, data);
    const runner = start(
      beginLetter({
        id,
        account: getAccount(),
        folders: findFolders(app.getState()),
        form,
        ...(reference && { reference }),
        ...(replaceDraftId &&
          mailboxId && {
            // With a `letterId`, the draft may have been saved again after this route was made. Without marks, the next
            // look at the draft takes its content as the letter's.
            draft: { id: replaceDraftId, mailbox: mailboxId, marks: letterId ? [] : [getMarkOfDraft(data)] },
          }),
      }),
    );
    windows.hold(id);
    return runner;
  }

  /**
   * Deletes copies of attached files that no letter needs. They are left when the application is killed before a letter
   * ends.
   */
  async function sweepFiles(): Promise<void> {
    const needed = await records.listFiles().catch(() => null);
    if (needed) await sweepLentFiles(needed);
  }

  // Otherwise this window would store its own letters again. Those of the others stay: this window may have been frozen,
  // and the user may have come back since.
  app.windows.listenToWindows(GIVEN_UP, (account) => {
    for (const runner of listOf(account)) runner.forget();
  });

  /** Ends the time for Undo, and saves all changes. */
  function hurry(hurried: readonly LetterRunner[]): void {
    const isUndoOffered = ({ place }: Letter) => place.at === 'sending' && place.undo === 'offered';
    if (hurried.some((runner) => isUndoOffered(runner.get()))) app.commitUndo();
    for (const runner of hurried) runner.hear({ type: 'hurried' });
  }
  app.windows.listenToWindows(FINISH, (account) => hurry(listOf(account)));

  app.appState.listen((state) => {
    // In the background the system may kill the application at any time.
    for (const runner of state === 'active' ? [] : list()) {
      runner.hear({ type: 'hurried' });
      void runner.keep();
    }
  });
  app.connectivity.listen((isOnline) => {
    for (const runner of isOnline ? list() : []) runner.hear({ type: 'lineReturned' });
  });

  return {
    /** Rows for closed letters, until the service's list of Drafts has them. */
    rows,
    ...opening,

    /** The composer calls this with the parameters of its route, and then reports its form to the returned object. */
    write(params: ComposerRouteParams, getScreen: () => LetterScreen): WrittenLetter {
      const runner = params.letterId ? runners.get(params.letterId) : undefined;
      // A letter that is on another screen or being sent stays there, and this composer begins a new one.
      const known = runner && ['closed', 'returning'].includes(runner.get().place.at) ? runner : undefined;
      known?.hear({ type: 'opened' });
      let id = known?.get().id;
      const written = writeLetter({
        app,
        getScreen,
        isLast: () => !!id && screens.get(id) === written,
        openedAt: named.getNewestDate(),
        ...(known && { known }),
        begin: (form) => {
          const begun = begin(params, form);
          id = begun.get().id;
          screens.set(id, written);
          return begun;
        },
      });
      if (id) screens.set(id, written);
      return written;
    },

    /** The password of a letter with "Encrypt by password". It is only in memory, until the letter ends. */
    getPassword: (id: string): string | undefined =>
      runners.get(id)?.get().form.encryption.passwordSettings?.password || undefined,

    /**
     * Goes on with the letters that the account has on this device. Call the returned function when another account
     * comes on screen.
     */
    lookAfterLetters(): () => void {
      void sweepFiles();
      const stop = windows.lookAfterLetters();
      return () => {
        stop();
        for (const runner of list()) runner.showProgress();
      };
    },

    /**
     * The service has announced a message of the account on screen: perhaps one that shows that it has stored a letter
     * twice.
     */
    followCopies(row: MessageRow): void {
      const { sent, drafts } = findFolders(app.getState());
      if (row.mailbox !== sent && row.mailbox !== drafts) return;
      announced.note(row);
      for (const runner of listOf(getAccount())) runner.followCopies();
    },

    /**
     * For signing out: ends the time for Undo, saves all changes, and resolves when nothing is running for any letter.
     */
    async finish(): Promise<void> {
      isLeaving.set(true);
      hurry(list());
      await until(() => !list().some((runner) => isBusy(runner.get())));
      isLeaving.set(false);
    },

    /** The same for the account's letters in other windows. Waits for a few seconds at most. */
    finishElsewhere(account: string): Promise<void> {
      app.windows.tellWindows(FINISH, account);
      return windows.waitForOthers(account);
    },

    /** How many letters of the account lie on this device alone. */
    async count(account: string): Promise<number> {
      await Promise.all(list().map((runner) => runner.keep()));
      const isAtRisk = (letter: Letter) => letter.account === account && !isSafe(letter);
      // If the records on the device can't be read, count the letters in memory: there are at least these.
      return records.count(account).catch(() => list().filter((runner) => isAtRisk(runner.get())).length);
    },

    /** Deletes the account's letters from the device, because the user gives them up or the account was deleted. */
    async drop(account: string): Promise<void> {
      for (const runner of listOf(account)) await runner.release();
      const files = await records.listFiles(account);
      await records.drop(account);
      await releaseLentFiles(files ?? []);
      app.windows.tellWindows(GIVEN_UP, account);
    },
  };
}

export type Outbox = ReturnType<typeof createOutbox>;
