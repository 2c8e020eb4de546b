import { getAuthEpoch } from '@/accounts/accountGuard';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { releaseLentFiles, sweepLentFiles } from '@/platform/lentFiles';
import { createSignal } from '@/platform/signal';
import { createNamedCopies } from './copies/namedCopies';
import { hasFormerCopies } from './device/formerCopies';
import { createLetterRecords } from './device/letterRecords';
import { createLetterWindows } from './device/letterWindows';
import { generateUUID } from './generateUUID';
import { beginLetter, findFolders, isBusy, isSafe, type Letter } from './letter';
import { createBegunAnswers } from './opening/begunAnswers';
import { createLetterOpening } from './opening/openLetter';
import { getMarkOfDraft } from './requests/letterMark';
import { createUnstoredRows } from './rows/unstoredRows';
import { createLetterRunner, type LetterRunner } from './runner/letterRunner';
import { getRouteReference } from './saving/draftPayload';
import type { OutboxSurroundings } from './surroundings';
import type { ComposerForm } from './types';
import type { LetterScreen } from './writing/letterScreen';
import { type WrittenLetter, writeLetter } from './writing/writeLetter';

/**
 * Every letter of this device, from its first word until it is safe elsewhere. Whoever shows, opens, answers or discards
 * one asks here first, and the service only for what was begun elsewhere.
 */
export function createOutbox(app: OutboxSurroundings) {
  const records = createLetterRecords(app.records);
  const named = createNamedCopies(app.getState);
  const rows = createUnstoredRows();
  const answers = createBegunAnswers();
  const isLeaving = createSignal(false);
  const runners = new Map<string, LetterRunner>();
  const screens = new Map<string, WrittenLetter>();
  const waiting = new Set<() => void>();
  /** How many letters have come to their end: a draft that was read meanwhile may be changed or gone. */
  let ended = 0;

  const list = () => [...runners.values()];
  const getAccount = () => getAuthEpoch(app.getState) ?? '';

  function onStep(): void {
    rows.show(list().map((runner) => runner.get()));
    for (const look of [...waiting]) look();
  }

  /** Resolves as soon as it is true. */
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
      isLeaving,
      onStep,
      open: (known) => void opening.openFromNotice(known),
      onEnd: (last) => {
        const { id } = last;
        answers.note(last);
        runners.delete(id);
        screens.delete(id);
        ended += 1;
        onStep();
      },
      onWritten: (id) => windows.release(id),
    });
    runners.set(letter.id, runner);
    for (const own of [letter.draft, ...letter.olderDrafts]) if (own) named.add(own);
    return runner;
  }

  const windows = createLetterWindows({ app, records, runners, screens, start, until, getAccount });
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

  /** A letter begins when its screen shows it first. */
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
            // Of a letter that went on meanwhile, its draft tells by itself what it says now.
            draft: { id: replaceDraftId, mailbox: mailboxId, marks: letterId ? [] : [getMarkOfDraft(data)] },
          }),
      }),
    );
    void windows.hold(id);
    return runner;
  }

  /** What was attached to letters that had no time to come to their end, when the application was killed. */
  async function sweepFiles(): Promise<void> {
    // Nobody has read yet what an earlier version's letters need.
    if (hasFormerCopies()) return;
    const needed = await records.listFiles().catch(() => null);
    if (needed) await sweepLentFiles(needed);
  }

  app.appState.listen((state) => {
    // In the background the next moment may never come.
    for (const runner of state === 'active' ? [] : list()) {
      runner.hear({ type: 'hurried' });
      void runner.keep();
    }
  });
  app.connectivity.listen((isOnline) => {
    for (const runner of isOnline ? list() : []) runner.hear({ type: 'lineReturned' });
  });

  return {
    /** Closed letters that Drafts doesn't show by itself yet. */
    rows,
    ...opening,

    /** For the composer, with the parameters that its screen was opened with. */
    write(params: ComposerRouteParams, screen: LetterScreen): WrittenLetter {
      const runner = params.letterId ? runners.get(params.letterId) : undefined;
      // One that is on another screen, or on its way, goes on there: what is written here lies beside it.
      const known = runner && ['closed', 'returning'].includes(runner.get().place.at) ? runner : undefined;
      known?.hear({ type: 'opened' });
      let id = known?.get().id;
      const written = writeLetter({
        app,
        screen,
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

    /** The password that opens a letter which was written here; it lives as long as the letter does. */
    getPassword: (id: string): string | undefined =>
      runners.get(id)?.get().form.encryption.passwordSettings?.password || undefined,

    /** For as long as the account is on screen. Returns the end of it. */
    lookAfterLetters(): () => void {
      void sweepFiles();
      return windows.lookAfterLetters();
    },

    /** The account leaves: resolves when every letter has arrived, is stored, or can't be now. */
    async finish(): Promise<void> {
      isLeaving.set(true);
      const isUndoOffered = ({ place }: Letter) => place.at === 'sending' && place.undo === 'offered';
      if (list().some((runner) => isUndoOffered(runner.get()))) app.commitUndo();
      for (const runner of list()) runner.hear({ type: 'hurried' });
      await until(() => !list().some((runner) => isBusy(runner.get())));
      isLeaving.set(false);
    },

    /** How many letters of the account lie on this device alone. */
    async count(account: string): Promise<number> {
      await Promise.all(list().map((runner) => runner.keep()));
      const isAtRisk = (letter: Letter) => letter.account === account && !isSafe(letter);
      // A device that can't be asked may have others as well; these are certain.
      return records.count(account).catch(() => list().filter((runner) => isAtRisk(runner.get())).length);
    },

    /** Their writer gives them up, or the account is no more. */
    async drop(account: string): Promise<void> {
      for (const runner of list()) if (runner.get().account === account) await runner.release();
      const files = await records.listFiles(account);
      await records.drop(account);
      await releaseLentFiles(files ?? []);
    },
  };
}

export type Outbox = ReturnType<typeof createOutbox>;
