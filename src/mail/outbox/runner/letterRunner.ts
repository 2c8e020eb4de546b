import { guardAccount } from '@/accounts/accountGuard';
import { releaseLentFiles } from '@/platform/lentFiles';
import type { Signal } from '@/platform/signal';
import type { AnnouncedCopies } from '../copies/announcedCopies';
import type { LostCopy } from '../copies/findCopy';
import type { NamedCopies } from '../copies/namedCopies';
import { followWithRecord } from '../device/followWithRecord';
import type { LetterRecords } from '../device/letterRecords';
import type { LetterCommand, LetterEvent } from '../events';
import { findFolders, isPressed, type Letter } from '../letter';
import type { Question } from '../letterScreen';
import { createLetterRequests } from '../requests/letterRequests';
import type { LetterRequest } from '../sending/prepareLetter';
import type { SubmissionHandle } from '../sending/submission';
import { stepLetter } from '../stepLetter';
import type { OutboxSurroundings } from '../surroundings';
import { cancelDouble, cancelLetter } from './cancelLetter';
import { clearDrafts } from './clearDrafts';
import { buildLetterRoute } from './letterRoute';
import { lookForCopy } from './lookForCopy';
import { notify, tellFailure, tellNews, tellParting } from './notices';
import { noteAnnouncedDraft } from './ownDrafts';
import { followWithNotice } from './progress';
import { saveDraft } from './saveDraft';
import { sendLetter } from './sendLetter';
import { followSent, refreshMail } from './sentLetter';
import { adoptTwin, lookForTwin } from './twins';
import { type OfferedUndo, offerUndo } from './undoOffer';
import type { LetterAtWork } from './work';

/** The time between two saves of a letter with large files. */
const REST_MS = 30_000;

interface RunnerOptions {
  app: OutboxSurroundings;
  records: LetterRecords;
  named: NamedCopies;
  announced: AnnouncedCopies;
  isLeaving: Signal<boolean>;
  /** Opens the letter when the user taps "Open" in a toast. */
  open: (letter: Letter) => void;
  /** After every event. */
  onStep: () => void;
  /** The runner has ended: the letter is done, or goes on in another window or after the next sign-in. */
  onEnd: (letter: Letter) => void;
  /** Makes other windows look for letters that only this device has. */
  tellWindows: (letter: Letter) => void;
  /** The last state is on the device, so another window may read it. */
  onWritten: (letter: Letter) => void;
}

/**
 * Looks after one letter in this window. It gives each event to `stepLetter` and carries out the commands that this
 * returns.
 */
export function createLetterRunner(begun: Letter, options: RunnerOptions) {
  const { app, records, named, announced, isLeaving, onStep, onEnd, onWritten, tellWindows } = options;
  let letter = begun;
  let guard = guardAccount(app.getState, letter.account || undefined);
  const record = followWithRecord({
    records,
    clock: app.clock,
    get: () => letter,
    onUnstoredChange: () => tellWindows(letter),
  });
  let isMoving = false;
  /** The runner has ended, and ignores late answers. */
  let isOver = false;
  let stopWaiting = () => {};
  let prepared: LetterRequest | undefined;
  let submission: SubmissionHandle | undefined;
  let undo: OfferedUndo | undefined;
  /** What the letter's next composer has to ask, because Send could not. */
  let question: Question | undefined;
  /** What identifies the draft of its first save. */
  let firstSave: LostCopy | null = null;
  /** The addresses of all files that the letter has or had, until the device has deleted its copies of them. */
  const files = new Set(begun.form.attachments.map(({ uri }) => uri));

  const work: LetterAtWork = {
    get: () => letter,
    hear,
    app,
    requests: createLetterRequests(app, letter.account || undefined),
    named,
    announced,
    contents: new Map(),
    keep: record.write,
    isWriterThere: () => guard.isCurrent(),
    isLeaving,
  };
  const showProgress = followWithNotice(
    work,
    () => !isOver && guard.isCurrent(),
    () => undo?.isDismissed() === true,
  );

  function hear(event: LetterEvent): void {
    if (isOver) return;
    const before = letter;
    const [next, ...commands] = stepLetter(letter, event);
    letter = next;
    if (next !== before) reflect(before);
    // While the request is running, `saveDraft` and the search for a lost save look for its copies.
    if (event.type === 'saved' && before.lostSave) firstSave = before.lostSave;
    for (const command of commands) runCommand(command);
    showProgress();
    onStep();
  }

  /** After a change: updates the files in memory and the record on the device. */
  function reflect(before: Letter): void {
    const { place, form, saving } = letter;
    if (place.at === 'closed') question = undefined;
    for (const id of work.contents.keys()) {
      if (!form.attachments.some((file) => file.id === id)) work.contents.delete(id);
    }
    // In the background the system may kill the application at any time.
    if (place !== before.place || app.appState.get() !== 'active') void record.write();
    else record.schedule();

    for (const { uri } of form.attachments) files.add(uri);
    // A save or Send may still be reading a file that the user has taken out.
    if (!saving.isUnderWay && !isPressed(letter)) releaseTakenOut();
  }

  /** Waits until the record no longer names the files. Otherwise the next start could miss them. */
  function releaseTakenOut(): void {
    const needed = letter.form.attachments.map(({ uri }) => uri);
    const released = [...files].filter((address) => !needed.includes(address));
    if (released.length === 0) return;
    for (const address of released) files.delete(address);
    void record.write().then(() => releaseLentFiles(released));
  }

  /** A letter may begin before the list of folders has loaded. */
  function learnFolders(): void {
    const { sent, drafts } = letter.folders;
    if ((!sent || !drafts) && work.isWriterThere()) {
      hear({ type: 'foldersKnown', folders: findFolders(app.getState()) });
    }
  }

  function runCommand(command: LetterCommand): void {
    switch (command.type) {
      case 'save':
        stopWaiting();
        learnFolders();
        void saveDraft(work);
        return;
      case 'stopSaving':
        stopWaiting();
        work.requests.stopSaving();
        return;
      case 'waitToSave':
        stopWaiting();
        stopWaiting = (command.isRetry ? app.retryClock : app.clock).after(command.ms, () =>
          hear({ type: 'saveDue' }),
        );
        return;
      case 'rest':
        app.clock.after(REST_MS, () => hear({ type: 'rested' }));
        return;
      case 'refreshDrafts':
        void refreshMail(work, 'drafts').then(() => hear({ type: 'listed' }));
        return;
      case 'clearDrafts':
        void clearDrafts(work);
        return;

      case 'send':
        stopWaiting();
        learnFolders();
        if (prepared) submission = sendLetter(work, prepared);
        prepared = undefined;
        return;
      case 'offerUndo':
        undo = offerUndo(work);
        return;
      case 'countDown':
        undo?.startCountdown();
        return;
      case 'endUndo':
        app.commitUndo();
        return;
      case 'holdBack':
        undo?.withdraw();
        submission?.abort();
        return;
      case 'lookForCopy':
        void lookForCopy(work, command.isPatient);
        return;
      case 'cancel':
        void cancelLetter(work, command.copy, command.submissionId);
        return;
      case 'cancelDouble':
        void cancelDouble(work, command);
        return;
      case 'followSent':
        followSent(work, command.copy, command.isAnnounced);
        return;

      case 'say':
        if (work.isWriterThere()) (command.isGood ? app.showSuccess : app.showError)(command.text);
        return;
      case 'notify':
        void notify(work, command.text, command.isFailure === true);
        return;
      case 'tellFailure':
        void tellFailure(work, command.text);
        return;
      case 'tellNews':
        void tellNews(work, command.text, () => options.open(letter));
        return;
      case 'tellParting':
        void tellParting(work);
        return;
      case 'show':
        show();
        return;
      case 'release':
        void end();
        return;
      case 'forget':
        forget();
        return;
    }
  }

  function forget(): void {
    void end(() => records.remove(letter));
    void releaseLentFiles([...files]);
  }

  /** Opens the composer with the letter. If that isn't possible now, the letter goes to Drafts. */
  function show(): void {
    const isThere = !isMoving && !isLeaving.get() && work.isWriterThere();
    if (!isThere || !app.openComposer(buildLetterRoute(letter, work.contents))) hear({ type: 'notShown' });
  }

  /** `remove` takes its record from the device. Without it, the record keeps the last state. */
  async function end(remove?: () => Promise<void>): Promise<void> {
    if (isOver) return;
    isOver = true;
    stopWaiting();
    showProgress();
    onEnd(letter);
    if (!remove) await record.write();
    await record.end();
    await remove?.().catch((error) =>
      console.warn('[Outbox] A finished letter could not be removed from the device:', error),
    );
    onWritten(letter);
  }

  return {
    ...work,
    /** Its account is on screen, perhaps with a new session. */
    welcomeWriter(): void {
      guard = guardAccount(app.getState);
      hear({ type: 'writerReturned' });
    },
    /** Another account may be on screen now. */
    showProgress,
    /** The service has announced a message. */
    followCopies(): void {
      noteAnnouncedDraft(work);
      void lookForTwin(work);
      if (firstSave) void adoptTwin(work, firstSave);
    },
    /** Another window wants it, so no composer opens for it here. */
    keepOffScreen(): void {
      isMoving = true;
    },
    /** Sends it with the request that Send has prepared. */
    send(request: LetterRequest, event: Extract<LetterEvent, { type: 'handedOver' }>): void {
      prepared = request;
      hear(event);
    },
    /** Send can't go on without its composer, which has closed. */
    stopSending(reason?: string, ask?: Question): void {
      question = ask;
      hear({ type: 'sendStopped', reason });
    },
    /** Called when the letter's text is on screen. */
    takeQuestion(): Question | undefined {
      const taken = question;
      question = undefined;
      return taken;
    },
    /** Ends the runner. The letter's record stays on the device. */
    release: () => end(),
    /** Ends the runner, and removes the letter from the device. */
    forget,
  };
}

export type LetterRunner = ReturnType<typeof createLetterRunner>;
