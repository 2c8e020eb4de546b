import { guardAccount } from '@/accounts/accountGuard';
import type { ApiError } from '@/api/types';
import type { AppDispatch, AppThunk } from '@/store/state';
import { mailboxApi } from '../../folders/mailboxApi';

const { createMailbox, updateMailbox, refreshMailboxes } = mailboxApi.endpoints;

/**
 * Resolves to the service's refusal, or to null once the folder list has followed. With the service's yes the change
 * is made, whatever becomes of the new list.
 */
const changeFolders =
  (
    request: (dispatch: AppDispatch) => PromiseLike<{ error?: unknown }>,
  ): AppThunk<Promise<ApiError | null>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { error } = await request(dispatch);
    if (error) return error as ApiError;
    if (guard.isCurrent()) await dispatch(refreshMailboxes.initiate(undefined, { track: false }));
    return null;
  };

export const createFolder = (path: string) =>
  changeFolders((dispatch) => dispatch(createMailbox.initiate({ path }, { track: false })));

export const renameFolder = (mailbox: string, path: string) =>
  changeFolders((dispatch) =>
    dispatch(updateMailbox.initiate({ mailbox, data: { path } }, { track: false })),
  );
