import { selectIsOpen } from '@/auth/lock/securitySelectors';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import type { MailboxRecord } from '@/mail/folders/types';
import type { AppThunk } from '@/store/state';
import { findMailboxByType } from '../../folders/folderModel';
import { mailboxActions } from '../../folders/mailboxSlice';
import { messageApi } from '../../lists/messageApi';
import { messageActions } from '../../lists/messageSlice';
import { findStoredMailOwner } from '../../lists/storedMailOwner';
import { showFolder } from '../main/shownList';

/** Whose mail a store was given last. */
const seededUser = new WeakMap<object, string>();

function showFolders(folders: MailboxRecord[] | null): AppThunk<void> {
  return (dispatch, getState) => {
    if (!folders?.length || getState().mailbox.data.length > 0) return;
    dispatch(mailboxActions.setData(folders));
    const first = findMailboxByType(folders, 'inbox') ?? folders[0]!;
    if (!getState().mailbox.selected) dispatch(mailboxActions.setSelected(first));
  };
}

/** Puts pages that the device kept where the service's would go, unless there is one already. */
const seedPages =
  (userId: string, isWanted: (mailbox: string) => boolean): AppThunk<void> =>
  (dispatch, getState) => {
    const { getMailboxMessagesPage } = messageApi.endpoints;
    const pages = folderColdStartCache.getPages(
      userId,
      ({ mailbox, params }) =>
        isWanted(mailbox) && !getMailboxMessagesPage.select({ mailbox, params })(getState()).data,
    );
    if (pages.length === 0) return;
    dispatch(
      messageApi.util.upsertQueryEntries(
        pages.map(({ mailbox, params, data }) => ({
          endpointName: 'getMailboxMessagesPage' as const,
          arg: { mailbox, params },
          value: data,
        })),
      ),
    );
    // The request cache takes them for answers of this moment; they may be a week old.
    dispatch(messageActions.markMailboxesStale(pages.map(({ mailbox }) => mailbox)));
  };

/**
 * The account's folders, and the first page of the one on screen, as the device kept them: there is mail on screen before
 * any answer, and it does not wait for the pages of the other folders.
 */
export const seedShownFolder =
  (userId: string): AppThunk<void> =>
  (dispatch, getState) => {
    if (seededUser.get(getState) === userId && getState().mailbox.data.length > 0) return;
    seededUser.set(getState, userId);
    dispatch(showFolders(folderColdStartCache.getMailboxes(userId)));
    const shownId = getState().mailbox.selected?.id;
    dispatch(seedPages(userId, (mailbox) => mailbox === shownId));
  };

/** The same with the first pages of all folders. */
export const seedFolders =
  (userId: string): AppThunk<void> =>
  (dispatch) => {
    dispatch(seedShownFolder(userId));
    dispatch(seedPages(userId, () => true));
  };

/** Before anything is drawn: the first picture has mail in it, unless the application is locked. */
export const seedAtStart = (): AppThunk<void> => (dispatch, getState) => {
  const userId = selectIsOpen(getState()) && findStoredMailOwner(getState());
  if (!userId) return;
  dispatch(seedShownFolder(userId));
  const { selected } = getState().mailbox;
  if (selected) dispatch(showFolder(selected.id));
};
