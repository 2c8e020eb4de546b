/*
 * Moves letters that are still kept on the device into Drafts, and tries again while the same
 * account is current. Each run loads the folders if there are none, then takes the letters one
 * after another: a letter marked as sent is first looked up in the sent folder, and what isn't
 * found there goes to a draft keeper. A letter's copy is taken over only after the lookups have
 * succeeded, so a failure before that leaves it for the next run. For letters that were marked as
 * sent, the user is then offered the draft.
 */
import { guardAccount } from '@/accounts/accountGuard';
import { OUTAGE_TEXT } from '@/api/outage';
import { readStoredDraft } from '@/mail/drafts/storedDraft';
import { findMailboxByType } from '@/mail/folders/folderModel';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { createLetterRequests } from '@/mail/outbox/requests/letterRequests';
import { findStoredCopy, noteStored, UncertainCopyError } from '@/mail/outbox/requests/storedCopies';
import { UNCLEAR_MESSAGE } from '@/mail/outbox/sending/sendFailure';
import type { ComposerAttachment } from '@/mail/outbox/types';
import type { FullMessage, SavedDraftRef } from '@/mail/records';
import { onConnectivityChange } from '@/platform/connectivity';
import type { StoreAccess } from '@/store/state';
import { createDraftKeeper, type DraftKeeper, FILE_LOST_MESSAGE } from '../drafts/draftKeeper';
import { findLeftLetters, type LeftLetter } from '../drafts/letterCopy';
import { PARTED_MESSAGE } from '../drafts/letterDrafts';
import { followLetter } from '../requests/lettersUnderWay';
import { refreshMail } from '../sending/letterEffects';
import type { LetterSurroundings } from '../sending/surroundings';
import { getLetterSurroundings } from './letterSurroundings';

const UNSENT_MESSAGE = "Your message wasn't sent. It is in Drafts.";

/** What the stored draft has of the letter's files is there for certain. */
function locateFile(file: ComposerAttachment, draft: SavedDraftRef | null, stored?: FullMessage | null) {
  // Name and size have to match together: a.pdf with 1200 bytes is not taken for a stored a.pdf
  // with 900.
  const same = stored?.attachments?.find(
    ({ filename, size }) => filename === file.filename && size === file.size,
  );
  if (!same || !draft) return file;
  // The file now points into the stored draft, and its place on the device is dropped.
  return { ...file, id: same.id, uri: '', source: { mailboxId: draft.mailbox, messageId: draft.id } };
}

async function storeLetter(letter: LeftLetter, app: LetterSurroundings): Promise<void> {
  const guard = guardAccount(app.getState);
  const requests = createLetterRequests(app);
  const { data: folders } = app.getState().mailbox;
  const sentFolder = findMailboxByType(folders, 'sent')?.id;
  const draftsFolder = findMailboxByType(folders, 'drafts')?.id;
  // Without them a letter that is there already would be stored again.
  if (!sentFolder || !draftsFolder) throw new Error('The folders are not known');
  const { form, reference, draft, marks, sent } = letter;
  let isUncertain = false;
  // It may have gone out before its answer came. If the search can't tell, the letter is stored
  // all the same and only the text of the offer differs; any other error ends this attempt with
  // the copy untouched.
  if (sent) {
    const search = { requests, contents: new Map() };
    const copy = await findStoredCopy(search, sentFolder, sent).catch((error) => {
      if (!(error instanceof UncertainCopyError)) throw error;
      isUncertain = true;
      return null;
    });
    if (copy) {
      letter.takeOver().remove();
      return;
    }
  }
  // Without files it can be written on at once, also where there is no network.
  const stored = draft && form.attachments.length > 0 ? await requests.readMessage(draft) : undefined;
  // The account may have changed during the requests; leaving here comes before the copy is taken
  // over.
  if (!guard.isCurrent()) return;

  if (draft) noteStored(requests, draft, marks);
  const keeper = createDraftKeeper({
    requests,
    reference,
    copy: letter.takeOver(),
    draftsFolder,
    // A letter that was taken back became a draft again.
    unanswered: letter.unanswered ?? sent,
    onSaved: () => refreshMail(app, guard, 'drafts'),
    onParted: () => guard.isCurrent() && app.showInfo(PARTED_MESSAGE),
    onFileLost: () => guard.isCurrent() && app.showError(FILE_LOST_MESSAGE),
    clock: app.clock,
    appState: app.appState,
  });
  const attachments = form.attachments.map((file) => locateFile(file, draft, stored));
  // `stored` is undefined when nothing was read, and the reference to the draft is kept. Null
  // means that the read gave no message, so the letter is stored without that reference.
  keeper.store({ ...form, attachments }, stored === null ? null : draft);
  followLetter(keeper.settle());
  if (sent) void offerLetter(keeper, isUncertain ? UNCLEAR_MESSAGE : UNSENT_MESSAGE, app);
}

/** Whoever pressed Send believes that the letter has left. */
async function offerLetter(keeper: DraftKeeper, text: string, app: LetterSurroundings): Promise<void> {
  const guard = guardAccount(app.getState);
  // The draft can be resolved only once the keeper has finished writing.
  await keeper.settle();
  const draft = await keeper.resolveSavedDraft();
  if (!draft || !guard.isCurrent()) return;
  app.offerLetter(text, async () => {
    // The offer may be accepted much later, so the draft is read again and the account checked
    // once more.
    const stored = await app.dispatch(readStoredDraft(draft));
    if (!guard.isCurrent() || stored === 'sending') return;
    if ('data' in stored) app.openComposer({ mode: 'draft', data: stored.data });
    else app.showError(OUTAGE_TEXT);
  });
}

/**
 * The wait doubles up to the limit: 5, 10, 20, 40, then 60 seconds. A retry that a returning
 * connection sets off doubles it too.
 */
const FIRST_RETRY_MS = 5000;
const LONGEST_RETRY_MS = 60_000;

/**
 * The application was killed, or the session ended, before a letter was stored: now it is, in Drafts. What can't be stored
 * yet stays on the device, and is tried again as long as the account is on screen. Returns the end of it.
 */
export function storeLeftLetters(store: StoreAccess): () => void {
  const app = getLetterSurroundings(store);
  const guard = guardAccount(app.getState);
  let stop = () => {};
  let hasEnded = false;

  async function run(retryDelay: number): Promise<void> {
    // Timer and connectivity listener lead to the same retry; whichever comes first cancels the
    // other.
    stop();
    // This is how the chain ends: with nothing left, no new wait is set up.
    if (findLeftLetters(app.getState).length === 0) return;
    if (app.getState().mailbox.data.length === 0) {
      await app.dispatch(mailboxApi.endpoints.getMailboxes.initiate({ mailbox: '' }, { subscribe: false }));
    }
    for (const letter of findLeftLetters(app.getState)) {
      if (hasEnded || !guard.isCurrent()) return;
      // Caught for each letter, so that one failure doesn't keep the following ones from being
      // stored.
      await storeLetter(letter, app).catch((error) =>
        console.warn('[Draft] An unsaved letter stays on the device:', error),
      );
    }
    if (hasEnded) return;
    const retry = () => void run(Math.min(retryDelay * 2, LONGEST_RETRY_MS));
    const endings = [
      app.clock.after(retryDelay, retry),
      onConnectivityChange((isOnline) => isOnline && retry()),
    ];
    stop = () => {
      for (const end of endings) end();
    };
  }

  void run(FIRST_RETRY_MS);
  return () => {
    // Checked between letters and before a new wait; a letter that is being stored at this moment
    // is not interrupted.
    hasEnded = true;
    stop();
  };
}
