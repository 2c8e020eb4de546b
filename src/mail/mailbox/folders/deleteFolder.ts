import { guardAccount } from '@/accounts/accountGuard';
import type { ApiError } from '@/api/types';
import type { AppThunk } from '@/store/state';
import { findMailboxByType } from '../../folders/folderModel';
import { mailboxApi } from '../../folders/mailboxApi';
import { mailboxActions } from '../../folders/mailboxSlice';

/**
 * Its mail goes to `moveTo`; without that the service deletes only an empty folder. Whoever is looking at the folder when
 * it goes is taken to where its mail is, else to the inbox. Resolves to the service's refusal.
 */
export const deleteFolder =
  (id: string, moveTo?: string): AppThunk<Promise<ApiError | null>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { deleteMailbox, refreshMailboxes } = mailboxApi.endpoints;
    const answer = await dispatch(deleteMailbox.initiate({ id, moveTo }, { track: false }));
    const error = answer.error as ApiError | undefined;
    if (!guard.isCurrent()) return error ?? null;
    if (error) {
      // Another device may have been first.
      if (error.status === 404) await dispatch(refreshMailboxes.initiate(undefined, { track: false }));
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
