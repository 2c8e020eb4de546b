import type { AccountGuard } from '@/accounts/accountGuard';
import { userSelectors } from '@/accounts/userSelectors';
import { analytics } from '@/analytics';
import { getMailChanges } from '@/mail/changes/mailChanges';
import { isMailboxType } from '@/mail/folders/folderModel';
import { messageApi } from '@/mail/lists/messageApi';
import { selectCurrentListQuery } from '@/mail/lists/messageListSelectors';
import { messageActions } from '@/mail/lists/messageSlice';
import { prefetchMessage } from '@/mail/lists/prefetch/bodyPrefetch';
import type { ComposerForm } from '@/mail/outbox/types';
import type { DraftReference, SavedDraftRef } from '@/mail/records';
import type { StoreAccess } from '@/store/state';
import type { Folders, LetterSurroundings } from './surroundings';

export function reportSent(
  { to, cc, bcc, attachments, encryption }: ComposerForm,
  app: LetterSurroundings,
): void {
  app.onSent();
  if (encryption.encryptionType === 'Encrypt by password') return;
  const { data } = app.getState().user;
  const userId = data?.id || data?.address || 'anonymous';
  const isEncrypted = encryption.encryptionType === 'Vorlix encryption';
  analytics.logEmailSent({
    userId,
    recipientCount: to.length + cc.length + bcc.length,
    hasAttachments: attachments.length > 0,
    isEncrypted,
  });
  if (isEncrypted) analytics.logEncryptionEnabled({ userId, encryptionType: 'vorlix' });
}

interface AcceptedLetter {
  reference?: DraftReference;
  draftId?: string;
  folders: Folders;
}

/** What the service does by itself is seen at once. */
export function showEffects({ reference, draftId, folders }: AcceptedLetter, app: StoreAccess): void {
  const mail = getMailChanges(app);
  if (reference) {
    const mark = reference.action === 'forward' ? 'forwarded' : 'answered';
    mail.showAnswered({ mailbox: reference.mailbox, id: reference.id }, mark);
  }
  if (draftId && folders.drafts) mail.forgetDrafts(folders.drafts, [Number(draftId)]);
}

/** Its text is at hand when somebody answers it, or when its writer looks at it again. */
export function readSent({ mailbox, id }: SavedDraftRef, { dispatch, getState }: StoreAccess): void {
  const userId = userSelectors.getMailOwnerId(getState());
  if (userId) void dispatch(prefetchMessage({ mailbox, id: Number(id) }, userId));
}

/** Lists that show the folder, or anything of the conversation, are read anew. Resolves when a list on screen is there. */
export async function refreshMail(
  { getState, dispatch }: StoreAccess,
  guard: AccountGuard,
  folder: 'sent' | 'drafts',
): Promise<void> {
  if (!guard.isCurrent()) return;
  if (folder === 'sent') dispatch(messageApi.util.invalidateTags(['Messages', 'Threads']));
  const state = getState();
  const { selected, data: folders } = state.mailbox;
  if (selected && isMailboxType(selected, folder)) {
    const request = { mailbox: selected.id, params: selectCurrentListQuery(state), keepsOlderRows: true };
    await dispatch(messageApi.endpoints.refreshMessages.initiate(request, { track: false }));
    return;
  }
  // Whoever goes there next finds the letter, though the service may not have told of it yet.
  const kept = folders.filter((other) => isMailboxType(other, folder)).map(({ id }) => id);
  dispatch(messageActions.markMailboxesStale(kept));
}
