import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { rememberLetter } from '@/mail/drafts/lettersWithoutScreen';
import type { DraftReference, FullMessage, SavedDraftRef } from '@/mail/records';
import type { ComposerData } from '@/mail/routeParams';
import type { AppState } from '@/platform/appState';
import type { Clock } from '@/platform/clock';
import type { Signal } from '@/platform/signal';
import { type AttachmentContents, buildAttachmentPayload } from '../attachments/attachmentContent';
import type { LetterRequests } from '../requests/letterRequests';
import { followLetter } from '../requests/lettersUnderWay';
import type { UnansweredLetter } from '../requests/storedCopies';
import { getKnownMarks } from '../requests/storedCopies';
import type { ComposerForm } from '../types';
import { getDraftSnapshot, isDraftEmpty } from './draftSnapshot';
import type { LetterCopy } from './letterCopy';
import { createLetterDrafts, type FormerDrafts } from './letterDrafts';
import { buildReturnedLetterData } from './returnedLetter';
import { createSaveTimer } from './saveTimer';
import { createUnstoredRow } from './unstoredRow';

/** The longest that a word is nowhere but in memory. */
const COPY_DELAY_MS = 250;
/** Pictures that were pasted make a text of megabytes, which takes its time to be written down. */
const COPIED_CHARACTERS_PER_MS = 4000;
const PENDING_SAVE_PATIENCE_MS = 8000;
/** With more bytes than this a letter is saved less often. */
const LIGHT_BYTES = 1024 * 1024;

export const FILE_LOST_MESSAGE = 'A file of your draft could not be saved. Attach it again.';

interface DraftKeeperOptions {
  requests: LetterRequests;
  /** The folder of drafts. */
  draftsFolder?: string;
  reference?: DraftReference;
  /** The stored draft that the letter was opened from. */
  draft?: SavedDraftRef;
  /** The opened draft isn't stored as it is on screen. */
  isUnsaved?: boolean;
  /** Its first save, when it was begun in a former life of the application. */
  unanswered?: UnansweredLetter | null;
  /** On the device, for as long as the service doesn't have the letter. */
  copy: LetterCopy;
  /** Of the same letter, begun on another screen. */
  savesUnderWay?: Promise<void>;
  former?: FormerDrafts;
  /** Resolves when Drafts shows it. */
  onSaved?: () => unknown;
  /** Its draft has been changed elsewhere: that stays, and the letter lies beside it from now on. */
  onParted?: () => void;
  /** It was closed, and a file that nobody can read any more isn't in its draft. */
  onFileLost?: () => void;
  clock: Clock;
  appState: Pick<Signal<AppState>, 'get' | 'listen'>;
}

const getTextLength = ({ html, blockquoteHtml }: ComposerForm) => html.length + (blockquoteHtml?.length ?? 0);

const isHeavy = (form: ComposerForm) =>
  form.attachments.reduce((bytes, { size }) => bytes + size, getTextLength(form)) > LIGHT_BYTES;

const isSameLetter = (one: ComposerForm, other: ComposerForm) =>
  one.encryption.encryptionType === other.encryption.encryptionType &&
  one.encryption.passwordSettings === other.encryption.passwordSettings &&
  (['selectedFrom', 'to', 'cc', 'bcc', 'subject', 'html', 'blockquoteHtml', 'attachments'] as const).every(
    (field) => one[field] === other[field],
  );

/**
 * Keeps a letter safe while it is written, and until its last word is stored, also after the screen has gone. Saves
 * never overlap; each takes the letter as it is when it begins.
 */
export function createDraftKeeper({
  requests,
  draftsFolder,
  reference,
  draft: openedDraft,
  isUnsaved = false,
  unanswered = null,
  copy,
  savesUnderWay = Promise.resolve(),
  former,
  onSaved = () => {},
  onParted = () => {},
  onFileLost = () => {},
  clock,
  appState,
}: DraftKeeperOptions) {
  const contents: AttachmentContents = new Map();
  const drafts = createLetterDrafts({
    ...{ requests, contents, draftsFolder, reference, draft: openedDraft, unanswered, former, onParted },
    onFirstSave: () => keepCopy(),
  });
  let latest: ComposerForm | undefined;
  let savedSnapshot: string | null = null;
  let sent: UnansweredLetter | undefined;
  let isSuspended = false;
  let hasEnded = false;
  let pendingSaves = savesUnderWay;
  let stopCopying: (() => void) | null = null;
  let forgetClosed = () => {};
  const timer = createSaveTimer({ clock, appState, save: enqueue });
  const unstored = createUnstoredRow(draftsFolder);

  function keepCopy(): void {
    stopCopying?.();
    stopCopying = null;
    if (!latest || isDraftEmpty(latest)) copy.remove();
    else {
      const draft = drafts.getDraft();
      const marks = draft ? getKnownMarks(requests, draft) : [];
      copy.keep({ form: latest, reference, draft, marks, unanswered: drafts.getUnanswered(), sent });
    }
  }

  function removeCopy(): void {
    stopCopying?.();
    stopCopying = null;
    copy.remove();
  }

  function enqueue(): void {
    timer.cancel();
    pendingSaves = pendingSaves.then(save).catch((error: ApiError | Error) => {
      console.debug('[Draft] A save failed:', error);
      if (isSuspended || timer.isSet()) return;
      if (!isWorthRetrying(error as ApiError)) {
        // Nothing of an account that has left stays in memory.
        forgetClosed();
        if (hasEnded) copy.release();
        return;
      }
      if (hasEnded && latest) unstored.show(latest, drafts.getDraft());
      timer.retry();
    });
  }

  /** What was refused waits for the next change. Of a letter that was closed none will come: it isn't given up. */
  const isWorthRetrying = (error: ApiError) => isOutage(error) || (hasEnded && error.status !== 401);

  async function save(): Promise<void> {
    const form = latest;
    if (!form || isSuspended) return;
    const snapshot = getDraftSnapshot(form);
    if (snapshot === savedSnapshot || (!drafts.getDraft() && isDraftEmpty(form))) {
      removeCopy();
      forgetClosed();
      return;
    }
    if (isHeavy(form)) timer.rest();
    const { attachments, isComplete } = await readAttachments(form);
    if (isSuspended) return;
    if (!(await drafts.save({ form, attachments }, () => !isSuspended))) return;
    timer.succeed();
    // Without all its files the letter isn't safe yet: the next change or the end tries again.
    savedSnapshot = isComplete ? snapshot : null;
    if (!isSuspended) form === latest ? removeCopy() : keepCopy();
    if (form === latest) forgetClosed();
    void Promise.resolve(onSaved()).then(unstored.hide);
    if (isComplete) await drafts.discardOthers(drafts.getDraft());
    else if (hasEnded && !isSuspended) onFileLost();
  }

  /** A file that can't be read keeps the text from nothing. */
  async function readAttachments({ attachments }: ComposerForm) {
    const read = await Promise.allSettled(
      attachments.map((attachment) => buildAttachmentPayload(attachment, requests, contents)),
    );
    const missing = attachments.filter((_, index) => read[index]?.status === 'rejected');
    // The stored draft may hold the only copy of a file: then a new one is begun beside it.
    const draft = drafts.getDraft();
    if (draft && missing.some(({ source }) => source?.messageId === draft.id)) drafts.setDraft(null);
    return {
      attachments: read.flatMap((result) => (result.status === 'fulfilled' ? [result.value] : [])),
      isComplete: missing.length === 0,
    };
  }

  /** Of files that the user has taken away. */
  function releaseContents({ attachments }: ComposerForm): void {
    for (const id of contents.keys()) if (!attachments.some((file) => file.id === id)) contents.delete(id);
  }

  const stopListening = appState.listen((state) => {
    if (state !== 'active') flush();
  });

  function flush(): void {
    if (stopCopying) keepCopy();
    if (timer.isSet()) enqueue();
  }

  function suspend(): void {
    isSuspended = true;
    timer.cancel();
    unstored.hide();
    stopCopying?.();
    stopCopying = null;
    stopListening();
  }

  /** The last save of a letter without a screen, which whoever opens its draft must not miss. */
  function saveClosed(form: ComposerForm): void {
    forgetClosed = rememberLetter({
      isStoredIn: (place, message) => unstored.isAt(place) || drafts.isStoredIn(place, message),
      reopen: (place) => reopen(form, unstored.isAt(place) ? drafts.getDraft() : place),
    });
    enqueue();
  }

  /** Nothing is under way any more, and it is known what the last save has left. */
  const finishSaves = () => pendingSaves.then(drafts.findUnanswered).catch(() => {});

  /** In the end no other draft of the letter remains than this one. */
  async function leaveOnly(kept: SavedDraftRef | null): Promise<void> {
    await finishSaves();
    await drafts.discardOthers(kept);
  }

  /** The letter for another screen. */
  const reopen = (form: ComposerForm, place: SavedDraftRef | null): ComposerData => {
    const takeOver = () => {
      suspend();
      forgetClosed();
      const finished = finishSaves();
      followLetter(finished);
      return { savesUnderWay: finished, copy, former: drafts };
    };
    return buildReturnedLetterData({ form, reference, contents, draft: place, takeOver });
  };

  return {
    /** What was read of the letter's files. */
    contents,

    /** Tells how the letter is now. The first time says how it was opened. */
    keep(form: ComposerForm): void {
      if (hasEnded || isSuspended) return;
      const before = latest;
      latest = form;
      releaseContents(form);
      if (before && isSameLetter(before, form)) return;
      if (!before && openedDraft && !isUnsaved) savedSnapshot = getDraftSnapshot(form);
      else {
        // In the background the next moment may never come.
        if (appState.get() !== 'active') keepCopy();
        else {
          const delay = Math.max(COPY_DELAY_MS, getTextLength(form) / COPIED_CHARACTERS_PER_MS);
          stopCopying ??= clock.after(delay, () => keepCopy());
        }
        timer.start();
      }
    },

    /** Saves at once what waits. */
    flush,

    /** From now on nothing of it is saved. The copy stays until it is known that the letter has arrived. */
    send(form: ComposerForm, letter: UnansweredLetter): void {
      suspend();
      latest = form;
      sent = letter;
      keepCopy();
    },

    /** The service has it. */
    removeCopy,
    keepCopy,

    /** The screen closes. Whatever isn't stored yet will be, as soon as the service can be reached. */
    end(): void {
      if (hasEnded) return;
      hasEnded = true;
      stopListening();
      if (isSuspended || !latest) return;
      if (stopCopying) keepCopy();
      saveClosed(latest);
    },

    /** The letter has come back from its way and no screen shows it. */
    store(form: ComposerForm, into: SavedDraftRef | null): void {
      isSuspended = false;
      hasEnded = true;
      latest = form;
      savedSnapshot = null;
      sent = undefined;
      drafts.setDraft(into);
      keepCopy();
      saveClosed(form);
    },

    reopen,

    isStoredIn: (place: SavedDraftRef, message?: FullMessage): boolean => drafts.isStoredIn(place, message),

    /** What is known of the letter's draft, for whoever meets it again. */
    claimDraft: drafts.claim,
    getStoredHtml: drafts.getStoredHtml,

    /** Waits for a save that is under way, but not for ever. */
    async resolveSavedDraft(): Promise<SavedDraftRef | null> {
      const known = finishSaves();
      const patience = new Promise<void>((resolve) => {
        const stop = clock.after(PENDING_SAVE_PATIENCE_MS, resolve);
        void known.then(stop);
      });
      await Promise.race([known, patience]);
      return drafts.getDraft();
    },

    /** The service has taken this draft with the letter. */
    forget(id: string | undefined): void {
      if (id !== undefined) drafts.forget(id);
    },

    leaveOnly,

    /** Settles when the letter is stored, or nothing more can be done for it now. */
    settle: (): Promise<void> => pendingSaves,
  };
}

export type DraftKeeper = ReturnType<typeof createDraftKeeper>;
