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
    const { error } = await dispatch(
      mailboxApi.endpoints.deleteMailbox.initiate({ id, moveTo }, { track: false }),
    );
    if (error) return error as ApiError;
    if (!guard.isCurrent()) return null;

    // The new list is under way by itself; the folder is gone whether or not it arrives.
    const { data, selected } = getState().mailbox;
    const next = moveTo ? data.find((folder) => folder.id === moveTo) : findMailboxByType(data, 'inbox');
    if (selected?.id === id && next) dispatch(mailboxActions.setSelected(next));
    dispatch(mailboxActions.setData(data.filter((folder) => folder.id !== id)));
    return null;
  };
