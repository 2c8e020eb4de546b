import { guardAccount } from '@/accounts/accountGuard';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { MailboxRecord } from '@/mail/folders/types';
import type { AppDispatch, AppThunk } from '@/store/state';
import { findMailboxByType } from '../../folders/folderModel';
import { mailboxApi } from '../../folders/mailboxApi';
import { mailboxActions } from '../../folders/mailboxSlice';

/** Each change resolves to the service's refusal, or to null when the folders are as they were to be. */

const { createMailbox, updateMailbox, deleteMailbox, refreshMailboxes } = mailboxApi.endpoints;

const readFolders = () => refreshMailboxes.initiate(undefined, { track: false });

/** Waits for the folder list to follow. When the answer was lost, the list tells whether the change was made. */
const changeFolders =
  (
    request: (dispatch: AppDispatch) => PromiseLike<{ error?: unknown }>,
    isMade: (folders: MailboxRecord[]) => boolean,
  ): AppThunk<Promise<ApiError | null>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const error = (await request(dispatch)).error as ApiError | undefined;
    if (!guard.isCurrent() || (error && !isOutage(error))) return error ?? null;
    const { data } = await dispatch(readFolders());
    const isDone = !error || (data && guard.isCurrent() && isMade(getState().mailbox.data));
    return isDone ? null : error;
  };

/** The name is known to be free. */
export const createFolder = (path: string) =>
  changeFolders(
    (dispatch) => dispatch(createMailbox.initiate({ path }, { track: false })),
    (folders) => folders.some((folder) => folder.path === path),
  );

export const renameFolder = (mailbox: string, path: string) =>
  changeFolders(
    (dispatch) => dispatch(updateMailbox.initiate({ mailbox, data: { path } }, { track: false })),
    (folders) => folders.some((folder) => folder.id === mailbox && folder.path === path),
  );

/**
 * Its mail goes to `moveTo`; without that the service deletes only an empty folder. Whoever is looking at the folder when
 * it goes is taken to where its mail is, else to the inbox.
 */
export const deleteFolder =
  (id: string, moveTo?: string): AppThunk<Promise<ApiError | null>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const answer = await dispatch(deleteMailbox.initiate({ id, moveTo }, { track: false }));
    const error = answer.error as ApiError | undefined;
    if (!guard.isCurrent()) return error ?? null;
    if (error) {
      // Another device may have been first, or the answer was lost: the list tells.
      if (error.status === 404 || isOutage(error)) await dispatch(readFolders());
      const isGone = guard.isCurrent() && !getState().mailbox.data.some((folder) => folder.id === id);
      return isGone ? null : error;
    }

    // The new list is under way by itself; the folder is gone whether or not it arrives.
    const { data, selected } = getState().mailbox;
    const next = moveTo ? data.find((folder) => folder.id === moveTo) : findMailboxByType(data, 'inbox');
    if (selected?.id === id && next) dispatch(mailboxActions.setSelected(next));
    dispatch(mailboxActions.setData(data.filter((folder) => folder.id !== id)));
    return null;
  };
