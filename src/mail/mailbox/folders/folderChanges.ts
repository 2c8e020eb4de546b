import { guardAccount } from '@/accounts/accountGuard';
import { type ChangeEnd, carryOut } from '@/api/changes';
import { findMailboxByType } from '@/mail/folders/folderModel';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { mailboxActions } from '@/mail/folders/mailboxSlice';
import type { MailboxRecord } from '@/mail/folders/types';
import type { AppDispatch, AppThunk } from '@/store/state';

const { createMailbox, updateMailbox, deleteMailbox, refreshMailboxes } = mailboxApi.endpoints;
const UNTRACKED = { track: false };

/** Loads the folders and shows them. Null when the service doesn't answer. */
const askFolders = (): AppThunk<Promise<readonly MailboxRecord[] | null>> => async (dispatch, getState) => {
  const { data } = await dispatch(refreshMailboxes.initiate(undefined, UNTRACKED));
  return data ? getState().mailbox.data : null;
};

const changeFolders =
  (
    send: (dispatch: AppDispatch) => PromiseLike<{ error?: unknown }>,
    isMade: (folders: readonly MailboxRecord[]) => boolean,
    whenRepeated?: number[],
  ): AppThunk<Promise<ChangeEnd>> =>
  (dispatch) =>
    carryOut<unknown>({
      subjects: ['folders'],
      send: () => send(dispatch),
      holds: async () => {
        const folders = await dispatch(askFolders());
        return folders && isMade(folders);
      },
      whenRepeated,
      whenDone: () => dispatch(askFolders()),
    });

/** The caller has checked that no folder has this name. */
export const createFolder = (path: string) =>
  changeFolders(
    (dispatch) => dispatch(createMailbox.initiate({ path }, UNTRACKED)),
    (folders) => folders.some((folder) => folder.path === path),
    [409],
  );

export const renameFolder = (mailbox: string, path: string) =>
  changeFolders(
    (dispatch) => dispatch(updateMailbox.initiate({ mailbox, data: { path } }, UNTRACKED)),
    (folders) => folders.some((folder) => folder.id === mailbox && folder.path === path),
  );

/**
 * Moves the folder's mail to `moveTo` and deletes the folder. Without `moveTo` the service deletes only an empty
 * folder. If the deleted folder is on screen, the folder that took its mail is selected, or else the inbox.
 */
export const deleteFolder =
  (id: string, moveTo?: string): AppThunk<Promise<ChangeEnd>> =>
  (dispatch, getState) => {
    const guard = guardAccount(getState);
    return carryOut<unknown>({
      subjects: ['folders'],
      guard,
      send: () => dispatch(deleteMailbox.initiate({ id, moveTo }, UNTRACKED)),
      // A 404 means that another device has deleted this folder, or the one chosen for its mail.
      whenRepeated: [404],
      holds: async () => {
        const folders = await dispatch(askFolders());
        return folders && !folders.some((folder) => folder.id === id);
      },
      whenDone: () => {
        // The change itself requests the new list of folders. This folder is gone even if that list never arrives.
        const { data, selected } = getState().mailbox;
        const next = moveTo ? data.find((folder) => folder.id === moveTo) : findMailboxByType(data, 'inbox');
        if (selected?.id === id && next) dispatch(mailboxActions.setSelected(next));
        dispatch(mailboxActions.setData(data.filter((folder) => folder.id !== id)));
      },
    });
  };
