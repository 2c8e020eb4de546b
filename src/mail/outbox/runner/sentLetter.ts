import { userSelectors } from '@/accounts/userSelectors';
import { analytics } from '@/analytics';
import { getMailChanges } from '@/mail/changes/mailChanges';
import { isMailboxType } from '@/mail/folders/folderModel';
import { messageApi } from '@/mail/lists/messageApi';
import { selectCurrentListQuery } from '@/mail/lists/messageListSelectors';
import { messageActions } from '@/mail/lists/messageSlice';
import { prefetchMessage } from '@/mail/lists/prefetch/bodyPrefetch';
import type { SavedDraftRef } from '@/mail/records';
import type { ComposerForm } from '../types';
import { getWriterId } from '../writerId';
import { pause } from './lookForCopy';
import type { LetterAtWork } from './work';

const SENT_TOAST_DELAY_MS = 500;
/** Between two attempts to refresh the list on screen. */
const RETRY_MS = 10_000;

/** Updates the lists and the statistics after a letter was sent. With `isAnnounced` the user is told so. */
export function followSent(work: LetterAtWork, copy: SavedDraftRef, isAnnounced: boolean): void {
  const { form } = work.get();
  reportSent(form, work);
  if (work.isWriterThere()) showEffects(work);
  if (isAnnounced) work.app.clock.after(SENT_TOAST_DELAY_MS, () => announce(work, copy, form));
  void refreshMail(work, 'sent');
  if (form.encryption.encryptionType === 'Standard encryption') readSent(work, copy);
}

function reportSent({ to, cc, bcc, attachments, encryption }: ComposerForm, { app }: LetterAtWork): void {
  app.onSent();
  if (encryption.encryptionType === 'Encrypt by password') return;
  const userId = getWriterId(app.getState());
  const isEncrypted = encryption.encryptionType === 'Vorlix encryption';
  analytics.logEmailSent({
    userId,
    recipientCount: to.length + cc.length + bcc.length,
    hasAttachments: attachments.length > 0,
    isEncrypted,
  });
  if (isEncrypted) analytics.logEncryptionEnabled({ userId, encryptionType: 'vorlix' });
}

/** Shows at once what the service does by itself: it marks the answered message, and deletes the draft. */
function showEffects({ app, get }: LetterAtWork): void {
  const { reference, place, folders } = get();
  const mail = getMailChanges(app);
  if (reference) {
    const mark = reference.action === 'forward' ? 'forwarded' : 'answered';
    mail.showAnswered({ mailbox: reference.mailbox, id: reference.id }, mark);
  }
  if (place.at === 'sent' && place.draftId && folders.drafts) {
    mail.forgetDrafts(folders.drafts, [Number(place.draftId)]);
  }
}

function announce(work: LetterAtWork, copy: SavedDraftRef, { encryption }: ComposerForm): void {
  // A toast would end the open undo of another letter. After that, this news is too old.
  if (!work.isWriterThere() || work.app.isUndoOpen()) return;
  const { encryptionType, passwordSettings } = encryption;
  const password = encryptionType === 'Encrypt by password' ? passwordSettings?.password : undefined;
  work.app.showSent('Message sent', () => {
    if (!work.isWriterThere()) return;
    const proof = password && { passwordEncryption: { password } };
    work.app.openReader({ emailId: copy.id, mailboxId: copy.mailbox, ...proof });
  });
}

/** Loads the sent message in advance, so that it opens at once. */
function readSent(work: LetterAtWork, { mailbox, id }: SavedDraftRef): void {
  const userId = userSelectors.getMailOwnerId(work.app.getState());
  if (userId && work.isWriterThere())
    void work.app.dispatch(prefetchMessage({ mailbox, id: Number(id) }, userId));
}

/**
 * Refreshes the list of the folder, and after sending also the threads. Resolves when the list on screen is up to date:
 * until then, Drafts shows the letter's temporary row.
 */
export async function refreshMail(
  { app: { getState, dispatch, retryClock }, isWriterThere }: LetterAtWork,
  folder: 'sent' | 'drafts',
): Promise<void> {
  if (!isWriterThere()) return;
  if (folder === 'sent') dispatch(messageApi.util.invalidateTags(['Messages', 'Threads']));
  const findShown = () => {
    const { selected } = getState().mailbox;
    return isWriterThere() && selected && isMailboxType(selected, folder) ? selected : null;
  };
  for (let shown = findShown(); shown; shown = findShown()) {
    const request = {
      mailbox: shown.id,
      params: selectCurrentListQuery(getState()),
      keepsOlderRows: true,
    };
    const { error } = await dispatch(
      messageApi.endpoints.refreshMessages.initiate(request, { track: false }),
    );
    if (!error) return;
    await pause(retryClock, RETRY_MS);
  }
  if (!isWriterThere()) return;
  const { data: folders } = getState().mailbox;
  // The list is read again when the user goes there, even if the service hasn't announced the letter yet.
  const kept = folders.filter((other) => isMailboxType(other, folder)).map(({ id }) => id);
  dispatch(messageActions.markMailboxesStale(kept));
}
