import { selectIsOpen } from '@/auth/lock/securitySelectors';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import { findMailboxByType } from '@/mail/folders/folderModel';
import { mailboxActions } from '@/mail/folders/mailboxSlice';
import type { MailboxRecord } from '@/mail/folders/types';
import { messageApi } from '@/mail/lists/messageApi';
import { messageActions } from '@/mail/lists/messageSlice';
import { findStoredMailOwner } from '@/mail/lists/storedMailOwner';
import type { AppThunk } from '@/store/state';
import { showFolder } from '../main/shownList';

/** For each store, the account whose kept mail was last put into it. */
const seededUser = new WeakMap<object, string>();

function showFolders(folders: MailboxRecord[] | null): AppThunk<void> {
  return (dispatch, getState) => {
    if (!folders?.length || getState().mailbox.data.length > 0) return;
    dispatch(mailboxActions.setData(folders));
    const first = findMailboxByType(folders, 'inbox') ?? folders[0]!;
    if (!getState().mailbox.selected) dispatch(mailboxActions.setSelected(first));
  };
}

/** Puts pages from the device's cache into the request cache, except where that has one already. */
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
    // The request cache takes these pages for fresh answers, though they may be a week old.
    dispatch(messageActions.markMailboxesStale(pages.map(({ mailbox }) => mailbox)));
  };

/**
 * Shows the account's folders and the first page of the selected one from the device's cache. The user sees mail before
 * the service answers, and without waiting for the pages of the other folders.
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

/** Shows the folders from the device's cache, with the first page of each. */
export const seedFolders =
  (userId: string): AppThunk<void> =>
  (dispatch) => {
    dispatch(seedShownFolder(userId));
    dispatch(seedPages(userId, () => true));
  };

/**
 * Runs before anything is drawn, so that the first frame shows mail. While the application is locked it does nothing.
 */
export const seedAtStart = (): AppThunk<void> => (dispatch, getState) => {
  const userId = selectIsOpen(getState()) && findStoredMailOwner(getState());
  if (!userId) return;
  dispatch(seedShownFolder(userId));
  const { selected } = getState().mailbox;
  if (selected) dispatch(showFolder(selected.id));
};
