import { guardAccount } from '@/accounts/accountGuard';
import { ANEW } from '@/api/anew';
import type { ApiError } from '@/api/types';
import { findMailboxByType } from '@/mail/folders/folderModel';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { messageApi } from '@/mail/lists/messageApi';
import type { FullMessage, SavedDraftRef } from '@/mail/records';
import { getAppState, onAppStateChange } from '@/platform/appState';
import { deviceClock } from '@/platform/clock';
import type { StoreAccess } from '@/store/state';
import { createDraftKeeper } from '../drafts/draftKeeper';
import { findLeftLetters, type LeftLetter } from '../drafts/letterCopy';
import { createLetterRequests } from '../requests/letterRequests';
import { followLetter } from '../requests/lettersUnderWay';
import { CLOCK_TOLERANCE_MS, findStoredCopy } from '../requests/storedCopies';
import { refreshMail } from '../sending/letterEffects';
import type { ComposerAttachment } from '../types';

/** `null` when it is gone. */
async function readDraft({ dispatch }: StoreAccess, draft: SavedDraftRef): Promise<FullMessage | null> {
  const request = { mailbox: draft.mailbox, id: Number(draft.id) };
  const { data, error } = await dispatch(messageApi.endpoints.createDraft.initiate(request, ANEW));
  if (data) return data;
  if ((error as ApiError).status === 404) return null;
  throw error;
}

/** What the stored draft has of the letter's files is there for certain. */
function locateFile(file: ComposerAttachment, draft: SavedDraftRef | null, stored: FullMessage | null) {
  const same = stored?.attachments?.find(
    ({ filename, size }) => filename === file.filename && size === file.size,
  );
  if (!same || !draft) return file;
  return { ...file, id: same.id, uri: '', source: { mailboxId: draft.mailbox, messageId: draft.id } };
}

async function storeLetter(letter: LeftLetter, app: StoreAccess): Promise<void> {
  const guard = guardAccount(app.getState);
  const requests = createLetterRequests(app);
  const { data: folders } = app.getState().mailbox;
  const sentFolder = findMailboxByType(folders, 'sent')?.id;
  const draftsFolder = findMailboxByType(folders, 'drafts')?.id;
  // Without them a letter that is there already would be stored again.
  if (!sentFolder || !draftsFolder) throw new Error('The folders are not known');
  const { form, reference, sentAt, savedAt } = letter;
  const sent = sentAt === undefined ? null : { form, since: sentAt };
  const isSent = sent && (await findStoredCopy(requests, sentFolder, sent));
  const stored = letter.draft && !isSent ? await readDraft(app, letter.draft) : null;
  if (!guard.isCurrent()) return;

  const copy = letter.takeOver();
  if (isSent) {
    copy.remove();
    return;
  }
  // Somebody went on with it elsewhere: that stays, and this one lies beside it.
  const isOutdated = !!stored && Date.parse(stored.idate) > savedAt + CLOCK_TOLERANCE_MS;
  const keeper = createDraftKeeper({
    requests,
    reference,
    copy,
    draftsFolder,
    // A letter that was taken back became a draft again.
    unanswered: letter.unanswered ?? sent,
    onSaved: () => refreshMail(app, guard, 'drafts'),
    clock: deviceClock,
    appState: { get: getAppState, listen: onAppStateChange },
  });
  const attachments = form.attachments.map((file) => locateFile(file, letter.draft, stored));
  keeper.store({ ...form, attachments }, stored && !isOutdated ? letter.draft : null);
  followLetter(keeper.settle());
}

const FIRST_RETRY_MS = 5000;
const LONGEST_RETRY_MS = 60_000;

/**
 * The application was killed before a letter was stored: now it is, in Drafts, without a word to anybody. What can't be
 * stored yet stays on the device, and is tried again as long as the account is on screen. Returns the end of it.
 */
export function storeLeftLetters(app: StoreAccess): () => void {
  const guard = guardAccount(app.getState);
  let stop = () => {};
  let hasEnded = false;

  async function run(retryDelay: number): Promise<void> {
    if (findLeftLetters(app.getState).length === 0) return;
    await app.dispatch(mailboxApi.endpoints.getMailboxes.initiate({ mailbox: '' }, { subscribe: false }));
    for (const letter of findLeftLetters(app.getState)) {
      if (hasEnded || !guard.isCurrent()) return;
      await storeLetter(letter, app).catch((error) =>
        console.warn('[Draft] An unsaved letter stays on the device:', error),
      );
    }
    if (hasEnded) return;
    stop = deviceClock.after(retryDelay, () => void run(Math.min(retryDelay * 2, LONGEST_RETRY_MS)));
  }

  void run(FIRST_RETRY_MS);
  return () => {
    hasEnded = true;
    stop();
  };
}
