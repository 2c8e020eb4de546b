import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { rememberLetter } from '@/mail/drafts/lettersWithoutScreen';
import type { DraftReference, MessageRow, SavedDraftRef } from '@/mail/records';
import type { ComposerData } from '@/mail/routeParams';
import type { AppState } from '@/platform/appState';
import type { Clock } from '@/platform/clock';
import type { Signal } from '@/platform/signal';
import { type AttachmentContents, buildAttachmentPayload } from '../attachments/attachmentContent';
import type { LetterRequests } from '../requests/letterRequests';
import { followLetter } from '../requests/lettersUnderWay';
import { findStoredCopy, isCopyOf, noteStored, type UnansweredLetter } from '../requests/storedCopies';
import type { AttachmentPayload } from '../requests/wireTypes';
import type { ComposerForm } from '../types';
import { buildDraftPayload } from './draftPayload';
import { getDraftSnapshot, isDraftEmpty } from './draftSnapshot';
import type { LetterCopy } from './letterCopy';
import { buildReturnedLetterData } from './returnedLetter';

const SAVE_DELAY_MS = 1000;
/** The longest that a word is nowhere but in memory. */
const COPY_DELAY_MS = 250;
const PENDING_SAVE_PATIENCE_MS = 8000;
const FIRST_RETRY_MS = 5000;
const LONGEST_RETRY_MS = 60_000;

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
  onSaved?: () => void;
  clock: Clock;
  appState: Pick<Signal<AppState>, 'get' | 'listen'>;
}

const isSamePlace = (one: SavedDraftRef | null, other: SavedDraftRef | null) =>
  one?.id === other?.id && one?.mailbox === other?.mailbox;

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
  unanswered: openedUnanswered = null,
  copy,
  savesUnderWay = Promise.resolve(),
  onSaved = () => {},
  clock,
  appState,
}: DraftKeeperOptions) {
  const contents: AttachmentContents = new Map();
  /** All that the letter has left at the service; the last one is its draft. */
  const stored = new Map<string, SavedDraftRef>(openedDraft && [[openedDraft.id, openedDraft]]);
  let draft: SavedDraftRef | null = openedDraft ?? null;
  let latest: ComposerForm | undefined;
  let savedSnapshot: string | null = null;
  /** The first save, as long as nobody knows which draft it has made. */
  let unanswered = openedUnanswered;
  let isSuspended = false;
  let hasEnded = false;
  let pendingSaves = savesUnderWay;
  let retryDelay = FIRST_RETRY_MS;
  let stopTimer: (() => void) | null = null;
  let stopCopying: (() => void) | null = null;
  let forgetClosed = () => {};
  if (openedDraft) noteStored(requests, openedDraft);

  function keepCopy(sentAt?: number): void {
    stopCopying?.();
    stopCopying = null;
    if (!latest || isDraftEmpty(latest)) copy.remove();
    else copy.keep({ form: latest, reference, draft, unanswered, sentAt });
  }

  function removeCopy(): void {
    stopCopying?.();
    stopCopying = null;
    copy.remove();
  }

  function schedule(delay: number): void {
    stopTimer?.();
    stopTimer = clock.after(delay, enqueue);
  }

  function enqueue(): void {
    stopTimer?.();
    stopTimer = null;
    pendingSaves = pendingSaves.then(save).catch((error: ApiError | Error) => {
      console.debug('[Draft] A save failed:', error);
      if (isSuspended || stopTimer) return;
      if (!isWorthRetrying(error as ApiError)) {
        // Nothing of an account that has left stays in memory.
        forgetClosed();
        return;
      }
      schedule(retryDelay);
      retryDelay = Math.min(retryDelay * 2, LONGEST_RETRY_MS);
    });
  }

  /** What was refused waits for the next change. Of a letter that was closed none will come: it isn't given up. */
  const isWorthRetrying = (error: ApiError) => isOutage(error) || (hasEnded && error.status !== 401);

  async function save(): Promise<void> {
    const form = latest;
    if (!form || isSuspended) return;
    const snapshot = getDraftSnapshot(form);
    if (snapshot === savedSnapshot || (!draft && isDraftEmpty(form))) {
      removeCopy();
      forgetClosed();
      return;
    }
    const { attachments, isComplete } = await readAttachments(form);
    if (isSuspended || !(await submit(form, attachments))) return;
    retryDelay = FIRST_RETRY_MS;
    // Without all its files the letter isn't safe yet: the next change or the end tries again.
    savedSnapshot = isComplete ? snapshot : null;
    if (!isSuspended) form === latest ? removeCopy() : keepCopy();
    if (form === latest) forgetClosed();
    onSaved();
    if (isComplete) await discardDrafts(draft);
  }

  /** A file that can't be read keeps the text from nothing. */
  async function readAttachments({ attachments }: ComposerForm) {
    const read = await Promise.allSettled(
      attachments.map((attachment) => buildAttachmentPayload(attachment, requests, contents)),
    );
    const missing = attachments.filter((_, index) => read[index]?.status === 'rejected');
    // The stored draft may hold the only copy of a file: then a new one is begun beside it.
    const isHeld = missing.some(({ source }) => source?.messageId === draft?.id);
    if (draft && isHeld) draft = null;
    return {
      attachments: read.flatMap((result) => (result.status === 'fulfilled' ? [result.value] : [])),
      isComplete: missing.length === 0,
    };
  }

  /** False when the service took nothing. */
  async function submit(form: ComposerForm, attachments: AttachmentPayload[]): Promise<boolean> {
    await findUnansweredDraft();
    // Another screen may have taken the letter over, with the very draft that was looked for.
    if (isSuspended) return false;
    const replaced = draft;
    const isRecognisable = form.subject.trim() !== '' || form.to.length + form.cc.length > 0;
    if (!replaced && isRecognisable) {
      const { subject, to, cc } = form;
      unanswered = { form: { subject, to, cc }, since: Date.now() };
      keepCopy();
    }
    try {
      const body = buildDraftPayload({ form, attachments, reference, replaceDraftId: replaced?.id });
      const { success, id, mailbox } = await requests.saveDraft(body);
      unanswered = null;
      if (success) setDraft({ id: String(id), mailbox });
      return success;
    } catch (error) {
      if (replaced && (error as ApiError).status === 404) {
        stored.delete(replaced.id);
        draft = null;
        // The letter under way may have taken its draft along.
        return !isSuspended && submit(form, attachments);
      }
      if (!isOutage(error as ApiError)) unanswered = null;
      throw error;
    }
  }

  /** The answer to the first save may have been lost: then a second draft would be begun beside it. */
  async function findUnansweredDraft(): Promise<void> {
    if (!unanswered || !draftsFolder) return;
    const found = await findStoredCopy(requests, draftsFolder, unanswered);
    unanswered = null;
    if (found && draft) stored.set(found.id, found);
    else if (found) setDraft(found);
  }

  function setDraft(saved: SavedDraftRef | null): void {
    draft = saved;
    if (!saved) return;
    stored.set(saved.id, saved);
    noteStored(requests, saved);
  }

  /** Whatever else the letter has left in Drafts. A failure leaves a copy too many, never one too few. */
  async function discardDrafts(kept: SavedDraftRef | null): Promise<void> {
    for (const other of [...stored.values()]) {
      if (isSamePlace(other, kept)) continue;
      stored.delete(other.id);
      if (isSamePlace(other, draft)) draft = null;
      await requests.deleteDraft(other).catch(() => {});
    }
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
    if (stopTimer) enqueue();
  }

  function suspend(): void {
    isSuspended = true;
    stopTimer?.();
    stopTimer = null;
    stopCopying?.();
    stopCopying = null;
    stopListening();
  }

  /** The last save of a letter without a screen, which whoever opens its draft must not miss. */
  function saveClosed(form: ComposerForm): void {
    forgetClosed = rememberLetter({ isStoredIn, reopen: (place) => reopen(form, place) });
    enqueue();
  }

  /** Nothing is under way any more, and it is known what the last save has left. */
  const finishSaves = () => pendingSaves.then(findUnansweredDraft).catch(() => {});

  /** In the end no other draft of the letter remains than this one. */
  async function leaveOnly(kept: SavedDraftRef | null): Promise<void> {
    await finishSaves();
    await discardDrafts(kept);
  }

  /** Whether the letter has left this draft at the service, as far as that can be told. */
  const isStoredIn = (place: SavedDraftRef, message?: MessageRow): boolean =>
    isSamePlace(stored.get(place.id) ?? null, place) ||
    (!!message && !!unanswered && isCopyOf(message, unanswered));

  /** The letter for another screen. */
  const reopen = (form: ComposerForm, place: SavedDraftRef | null): ComposerData => {
    const takeOver = () => {
      suspend();
      forgetClosed();
      const finished = finishSaves();
      followLetter(finished.then(() => discardDrafts(place)));
      return { savesUnderWay: finished, copy };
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
        stopCopying ??= clock.after(COPY_DELAY_MS, () => keepCopy());
        schedule(appState.get() === 'active' ? SAVE_DELAY_MS : 0);
      }
    },

    /** Saves at once what waits. */
    flush,

    /** From now on nothing of it is saved. The copy stays until it is known that the letter has arrived. */
    send(form: ComposerForm): void {
      suspend();
      latest = form;
      keepCopy(Date.now());
    },

    /** The service has it. */
    removeCopy,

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
      setDraft(into);
      keepCopy();
      saveClosed(form);
    },

    reopen,

    isStoredIn,

    /** The stored draft as far as it is known now. */
    getDraft: (): SavedDraftRef | null => draft,

    /** Waits for a save that is under way, but not for ever. */
    async resolveSavedDraft(): Promise<SavedDraftRef | null> {
      const known = finishSaves();
      const patience = new Promise<void>((resolve) => {
        const stop = clock.after(PENDING_SAVE_PATIENCE_MS, resolve);
        void known.then(stop);
      });
      await Promise.race([known, patience]);
      return draft;
    },

    /** The service has taken this draft with the letter. */
    forget(id: string | undefined): void {
      if (id === undefined) return;
      stored.delete(id);
      if (draft?.id === id) draft = null;
    },

    leaveOnly,

    /** Settles when the letter is stored, or nothing more can be done for it now. */
    settle: (): Promise<void> => pendingSaves,
  };
}

export type DraftKeeper = ReturnType<typeof createDraftKeeper>;
