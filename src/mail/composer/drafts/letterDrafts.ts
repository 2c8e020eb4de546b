import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { AttachmentContents } from '@/mail/outbox/files/attachmentContent';
import { getMarkOfLetter } from '@/mail/outbox/requests/letterMark';
import type { LetterRequests } from '@/mail/outbox/requests/letterRequests';
import {
  checkCopy,
  findStoredCopy,
  noteMark,
  noteStored,
  saysTheSame,
  type UnansweredLetter,
  UncertainCopyError,
} from '@/mail/outbox/requests/storedCopies';
import type { AttachmentPayload } from '@/mail/outbox/requests/wireTypes';
import { buildDraftPayload } from '@/mail/outbox/saving/draftPayload';
import type { ComposerForm } from '@/mail/outbox/types';
import type { DraftReference, FullMessage, SavedDraftRef } from '@/mail/records';

export const PARTED_MESSAGE = 'This draft was changed on another device. Both versions are in Drafts.';

interface LetterDraftsOptions {
  requests: LetterRequests;
  contents: AttachmentContents;
  /** The folder of drafts. */
  draftsFolder?: string;
  reference?: DraftReference;
  /** The stored draft that the letter was opened from. */
  draft?: SavedDraftRef;
  /** Its first save, when that was begun in a former life of the application. */
  unanswered: UnansweredLetter | null;
  /** What the same letter left while another screen had it. */
  former?: FormerDrafts;
  /** A save is about to leave for a draft of which the device hasn't heard yet. */
  onNewDraft: () => void;
  /** What somebody else has written stays, and the letter goes on beside it. */
  onParted: () => void;
}

export interface FormerDrafts {
  isStoredIn: (place: SavedDraftRef, message?: FullMessage) => boolean;
  getDraft: () => SavedDraftRef | null;
  getUnanswered: () => UnansweredLetter | null;
  /** From now on somebody else looks after them. */
  handOver: () => SavedDraftRef[];
}

interface ClaimedDraft {
  draftId?: string;
  /** There was one until now. */
  isGone: boolean;
}

export const UNCLAIMED: ClaimedDraft = { isGone: false };

interface SavedLetter {
  form: ComposerForm;
  /** Those that could be read, ready for the wire. */
  attachments: AttachmentPayload[];
}

const isSamePlace = (one: SavedDraftRef | null, other: SavedDraftRef | null) =>
  one?.id === other?.id && one?.mailbox === other?.mailbox;

/**
 * What a letter has left in Drafts, where others write as well. Nothing is replaced or deleted that doesn't say what this
 * device knows of it.
 */
export function createLetterDrafts(options: LetterDraftsOptions) {
  const { requests, contents, draftsFolder, reference, onNewDraft, onParted } = options;
  /** The last one is the letter's draft. */
  const stored = new Map<string, SavedDraftRef>();
  let draft: SavedDraftRef | null = null;
  /** The first save, as long as nobody knows which draft it has made. */
  let { unanswered } = options;
  /** What the draft says, as it was stored last. */
  let storedHtml = '';
  let { former } = options;
  if (options.draft) setDraft(options.draft);

  /** Only once it is known what the last screen has left. */
  function takeFormer(): void {
    draft = getDraft();
    unanswered = getUnanswered();
    for (const place of former?.handOver() ?? []) if (!stored.has(place.id)) stored.set(place.id, place);
    former = undefined;
  }

  const getDraft = () => draft ?? former?.getDraft() ?? null;
  const getUnanswered = () => unanswered ?? former?.getUnanswered() ?? null;

  function setDraft(saved: SavedDraftRef | null): void {
    draft = saved;
    if (saved) stored.set(saved.id, saved);
  }

  function forget(id: string): void {
    stored.delete(id);
    if (draft?.id === id) draft = null;
  }

  /** Another device may have written the draft anew, deleted or sent it. */
  async function partFromForeignDraft(wanted?: string): Promise<{ isGone: boolean }> {
    const known = draft;
    if (!known) return { isGone: false };
    const copy = await checkCopy(requests, known, wanted);
    if (copy.state === 'same') storedHtml = copy.html;
    else forget(known.id);
    if (copy.state === 'changed') onParted();
    return { isGone: copy.state === 'gone' };
  }

  /** The answer to the first save may have been lost: then a second draft would be begun beside it. */
  async function findUnanswered(): Promise<void> {
    takeFormer();
    const lost = unanswered;
    if (!lost || !draftsFolder) return;
    const found = await findStoredCopy({ requests, contents }, draftsFolder, lost).catch((error) => {
      if (!(error instanceof UncertainCopyError)) throw error;
      onParted();
      return null;
    });
    if (unanswered === lost) unanswered = null;
    if (found && draft) stored.set(found.id, found);
    else if (found) setDraft(found);
  }

  /** False when the letter was no longer to be saved. */
  async function save({ form, attachments }: SavedLetter, isWanted: () => boolean): Promise<boolean> {
    const known = getDraft();
    await findUnanswered();
    const { replaceDraftId, ...letter } = buildDraftPayload({
      ...{ form, attachments, reference, replaceDraftId: draft?.id },
    });
    const mark = getMarkOfLetter(letter);
    await partFromForeignDraft(mark);
    // Another screen may have taken the letter over, or the letter under way its draft.
    if (!isWanted()) return false;
    const replaced = draft;
    if (replaced) noteMark(requests, replaced, mark);
    else {
      const files = form.attachments.filter(({ id }) => contents.has(id));
      unanswered = { subject: form.subject, since: Date.now(), marks: [mark], files };
    }
    if (!replaced || !known) onNewDraft();
    try {
      const { success, id, mailbox } = await requests.saveDraft(
        replaced ? { ...letter, replaceDraftId } : letter,
      );
      unanswered = null;
      if (!success) throw new Error('The service took no draft');
      setDraft({ id: String(id), mailbox });
      noteStored(requests, { id, mailbox }, [mark]);
      storedHtml = letter.html;
      return true;
    } catch (error) {
      if (replaced && (error as ApiError).status === 404) {
        forget(replaced.id);
        return isWanted() && save({ form, attachments }, isWanted);
      }
      if (!isOutage(error as ApiError)) unanswered = null;
      throw error;
    }
  }

  return {
    save,
    findUnanswered,
    setDraft,
    forget,
    getDraft,
    getUnanswered,
    getStoredHtml: () => storedHtml,

    /** The draft that goes with the letter when that is sent; none when it can't be told whose words it holds. */
    async claim(): Promise<ClaimedDraft> {
      try {
        const { isGone } = await partFromForeignDraft();
        return { draftId: draft?.id, isGone };
      } catch {
        return UNCLAIMED;
      }
    },

    /** Whatever else the letter has left. A failure leaves a copy too many, never one too few. */
    async discardOthers(kept: SavedDraftRef | null): Promise<void> {
      takeFormer();
      for (const other of [...stored.values()]) {
        if (isSamePlace(other, kept)) continue;
        if (isSamePlace(other, draft)) draft = null;
        const copy = await checkCopy(requests, other).catch(() => null);
        if (copy?.state === 'same') await requests.deleteDraft(other).catch(() => {});
        // Until it has gone, whoever opens it has to hear whose it is.
        stored.delete(other.id);
      }
    },

    /** As far as that can be told. */
    isStoredIn: (place: SavedDraftRef, message?: FullMessage): boolean =>
      isSamePlace(stored.get(place.id) ?? null, place) ||
      (!!message && !!unanswered && saysTheSame(message, unanswered)) ||
      !!former?.isStoredIn(place, message),

    handOver: (): SavedDraftRef[] => {
      takeFormer();
      const places = [...stored.values()];
      stored.clear();
      return places;
    },
  };
}
