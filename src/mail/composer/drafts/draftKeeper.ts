import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { rememberLetter } from '@/mail/drafts/lettersWithoutScreen';
import { buildAttachmentPayload } from '@/mail/outbox/files/attachmentContent';
import type { LetterRequests } from '@/mail/outbox/requests/letterRequests';
import type { UnansweredLetter } from '@/mail/outbox/requests/storedCopies';
import { getKnownMarks } from '@/mail/outbox/requests/storedCopies';
import { getDraftSnapshot, isDraftEmpty } from '@/mail/outbox/saving/draftSnapshot';
import type { ComposerForm } from '@/mail/outbox/types';
import type { DraftReference, SavedDraftRef } from '@/mail/records';
import type { ComposerData } from '@/mail/routeParams';
import type { AppState } from '@/platform/appState';
import { type Clock, waitAtMost } from '@/platform/clock';
import type { Signal } from '@/platform/signal';
import { followLetter } from '../requests/lettersUnderWay';
import { followWithCopy } from './deviceCopy';
import type { LetterCopy } from './letterCopy';
import { createLetterDrafts } from './letterDrafts';
import { buildReturnedLetterData, type Heritage } from './returnedLetter';
import { createSaveTimer } from './saveTimer';
import { createUnstoredRow } from './unstoredRow';

const PENDING_SAVE_PATIENCE_MS = 8000;
/** With more bytes than this a letter is saved less often. */
const LIGHT_BYTES = 1024 * 1024;

export const FILE_LOST_MESSAGE = 'A file of your draft could not be saved. Attach it again.';

interface DraftKeeperOptions extends Partial<Heritage> {
  requests: LetterRequests;
  /** The folder of drafts. */
  draftsFolder?: string;
  reference?: DraftReference;
  /** The stored draft that the letter was opened from. */
  draft?: SavedDraftRef;
  /** Its first save, when it was begun in a former life of the application. */
  unanswered?: UnansweredLetter | null;
  /** On the device, for as long as the service doesn't have the letter. */
  copy: LetterCopy;
  /** Resolves when Drafts shows it. */
  onSaved?: () => unknown;
  /** Its draft has been changed elsewhere: that stays, and the letter lies beside it from now on. */
  onParted?: () => void;
  /** It was closed, and a file that nobody can read any more isn't in its draft. */
  onFileLost?: () => void;
  clock: Clock;
  appState: Pick<Signal<AppState>, 'get' | 'listen'>;
}

type Whereabouts =
  | 'on screen'
  /** Its screen has closed: whatever isn't stored yet will be. */
  | 'closed'
  /** It is being sent, or another screen has it: nothing of it is saved from here. */
  | 'elsewhere';

const getTextLength = ({ html, blockquoteHtml }: ComposerForm) => html.length + (blockquoteHtml?.length ?? 0);

const isHeavy = (form: ComposerForm) =>
  form.attachments.reduce((bytes, { size }) => bytes + size, getTextLength(form)) > LIGHT_BYTES;

/** Every change makes its part of the form anew. */
const isUnchanged = (one: ComposerForm, other: ComposerForm) =>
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
  unanswered = null,
  copy,
  form: inherited,
  contents = new Map(),
  savesUnderWay = Promise.resolve(),
  former,
  onSaved = () => {},
  onParted = () => {},
  onFileLost = () => {},
  clock,
  appState,
}: DraftKeeperOptions) {
  const drafts = createLetterDrafts({
    ...{ requests, contents, draftsFolder, reference, draft: openedDraft, unanswered, former, onParted },
    onNewDraft: () => deviceCopy.write(),
  });
  let whereabouts: Whereabouts = 'on screen';
  const isClosed = () => whereabouts === 'closed';
  const isElsewhere = () => whereabouts === 'elsewhere';
  let latest = inherited;
  let savedSnapshot: string | null = null;
  let sent: UnansweredLetter | undefined;
  let pendingSaves = savesUnderWay;
  let forgetClosed = () => {};
  const timer = createSaveTimer({ clock, appState, save: enqueue });
  const unstored = createUnstoredRow(draftsFolder);
  const deviceCopy = followWithCopy(copy, clock, () => {
    if (!latest || isDraftEmpty(latest)) return null;
    const draft = drafts.getDraft();
    const marks = draft ? getKnownMarks(requests, draft) : [];
    return { form: latest, reference, draft, marks, unanswered: drafts.getUnanswered(), sent };
  });

  function enqueue(): void {
    timer.cancel();
    pendingSaves = pendingSaves.then(save).catch(recover);
  }

  async function save(): Promise<void> {
    const form = latest;
    if (!form || isElsewhere()) return;
    const snapshot = getDraftSnapshot(form);
    if (snapshot === savedSnapshot || (!drafts.getDraft() && isDraftEmpty(form))) {
      deviceCopy.remove();
      forgetClosed();
      return;
    }
    if (isHeavy(form)) timer.rest();
    const { attachments, isComplete } = await readAttachments(form);
    if (isElsewhere()) return;
    if (!(await drafts.save({ form, attachments }, () => !isElsewhere()))) return;
    timer.succeed();
    // Without all its files the letter isn't safe yet: the next change or the end tries again.
    savedSnapshot = isComplete ? snapshot : null;
    const isLast = () => form === latest;
    if (!isElsewhere()) {
      if (isLast() && (isComplete || isClosed())) deviceCopy.remove();
      else deviceCopy.write();
    }
    // Until Drafts shows the stored one, its row can be pressed.
    void Promise.resolve(onSaved()).then(() => {
      if (!isLast()) return;
      unstored.hide();
      forgetClosed();
    });
    if (isComplete) await drafts.discardOthers(drafts.getDraft());
    else if (isClosed()) onFileLost();
  }

  /**
   * What was refused waits for the next change. Of a letter that was closed none will come: it isn't given up, unless its
   * account has left, of which nothing stays in memory.
   */
  function recover(error: ApiError | Error): void {
    console.debug('[Draft] A save failed:', error);
    if (isElsewhere() || timer.isSet()) return;
    const { status } = error as ApiError;
    if (isOutage({ status }) || (isClosed() && status !== 401)) {
      if (isClosed() && latest) unstored.show(latest, drafts.getDraft());
      timer.retry();
    } else if (isClosed()) {
      unstored.hide();
      forgetClosed();
      copy.release();
    }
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
    deviceCopy.flush();
    if (timer.isSet()) enqueue();
  }

  function handOver(): void {
    whereabouts = 'elsewhere';
    timer.cancel();
    unstored.hide();
    deviceCopy.cancel();
    stopListening();
  }

  /** Its last save is still to come, and whoever opens its draft must not miss that. */
  function close(): void {
    whereabouts = 'closed';
    stopListening();
    const form = latest;
    if (!form) return;
    forgetClosed = rememberLetter({
      isStoredIn: (place, message) => unstored.isAt(place) || drafts.isStoredIn(place, message),
      reopen: (place) => reopen(form, unstored.isAt(place) ? drafts.getDraft() : place),
    });
    enqueue();
  }

  /** Nothing is under way any more, and it is known what the last save has left. */
  const finishSaves = (): Promise<void> => pendingSaves.then(drafts.findUnanswered).catch(() => {});

  /** The letter for another screen. */
  const reopen = (form: ComposerForm, place: SavedDraftRef | null): ComposerData => {
    const takeOver = () => {
      handOver();
      forgetClosed();
      const finished = finishSaves();
      followLetter(finished);
      return { form, contents, savesUnderWay: finished, copy, former: drafts };
    };
    return buildReturnedLetterData({ form, reference, contents, draft: place, takeOver });
  };

  // Its new screen may be left before it has shown the letter.
  if (inherited) timer.start();

  return {
    /** What was read of the letter's files. */
    contents,

    /** Tells how the letter is now. The first time says how it was opened. */
    keep(form: ComposerForm): void {
      if (whereabouts !== 'on screen') return;
      const before = latest;
      latest = form;
      releaseContents(form);
      if (before && isUnchanged(before, form)) return;
      if (!before && openedDraft) {
        savedSnapshot = getDraftSnapshot(form);
        return;
      }
      // In the background the next moment may never come.
      if (appState.get() === 'active') deviceCopy.schedule(getTextLength(form));
      else deviceCopy.write();
      timer.start();
    },

    /** Saves at once what waits. */
    flush,

    /** From now on nothing of it is saved. The copy stays until it is known that the letter has arrived. */
    send(form: ComposerForm, letter: UnansweredLetter): void {
      handOver();
      latest = form;
      sent = letter;
      deviceCopy.write();
    },

    keepCopy: deviceCopy.write,
    /** The service has it. */
    removeCopy: deviceCopy.remove,

    /** The screen closes. Whatever isn't stored yet will be, as soon as the service can be reached. */
    end(): void {
      if (whereabouts !== 'on screen') return;
      deviceCopy.flush();
      close();
    },

    /** The letter has come back from its way and no screen shows it. */
    store(form: ComposerForm, into: SavedDraftRef | null): void {
      latest = form;
      savedSnapshot = null;
      sent = undefined;
      drafts.setDraft(into);
      deviceCopy.write();
      close();
    },

    reopen,

    /** What is known of the letter's draft, for whoever meets it again. */
    isStoredIn: drafts.isStoredIn,
    claimDraft: drafts.claim,
    getStoredHtml: drafts.getStoredHtml,

    /** Waits for a save that is under way, but not for ever. */
    async resolveSavedDraft(): Promise<SavedDraftRef | null> {
      await waitAtMost(clock, PENDING_SAVE_PATIENCE_MS, finishSaves(), undefined);
      return drafts.getDraft();
    },

    /** The service has taken this draft with the letter. */
    forget(id: string | undefined): void {
      if (id !== undefined) drafts.forget(id);
    },

    /** In the end no other draft of the letter remains than this one. */
    async leaveOnly(kept: SavedDraftRef | null): Promise<void> {
      await finishSaves();
      await drafts.discardOthers(kept);
    },

    /** Settles when the letter is stored, or nothing more can be done for it now. */
    settle: (): Promise<void> => pendingSaves,
  };
}

export type DraftKeeper = ReturnType<typeof createDraftKeeper>;
