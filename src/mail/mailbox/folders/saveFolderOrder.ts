import { guardAccount } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import type { MailboxPosition } from '@/accounts/types';
import { type ChangeEnd, type KnownEnd, readEnd } from '@/api/changes';
import { changeProfile } from '@/auth/changeProfile';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import { applyMailboxPositions, buildMailboxPositions } from '@/mail/folders/folderOrder';
import { mailboxActions } from '@/mail/folders/mailboxSlice';
import type { AppThunk } from '@/store/state';
import { putInOrder } from '../reorder/reorderMotion';

const showOrder =
  (ids: readonly string[], mailboxPositions: MailboxPosition[]): AppThunk<void> =>
  (dispatch, getState) => {
    const { mailbox, user } = getState();
    const folders = applyMailboxPositions(putInOrder(mailbox.data, ids), mailboxPositions);
    dispatch(mailboxActions.setData(folders));
    // The next start shows folders before the profile arrives with their order.
    folderColdStartCache.putMailboxes(user.activeUserId ?? '', folders);
    if (user.data) dispatch(userActions.setData({ ...user.data, mailboxPositions }));
  };

/** Shows the new order at once and saves it in the user's profile. When that fails, the former order returns. */
export const saveFolderOrder =
  (ids: readonly string[]): AppThunk<Promise<ChangeEnd>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { mailbox, user } = getState();
    const formerIds = mailbox.data.map(({ id }) => id);
    const formerPositions = user.data?.mailboxPositions ?? [];
    const mailboxPositions = buildMailboxPositions(putInOrder(mailbox.data, ids));
    dispatch(showOrder(ids, mailboxPositions));

    return readEnd(await dispatch(changeProfile({ mailboxPositions })), (end): KnownEnd => {
      if (end.kind !== 'failed') return end;
      console.error('Failed to update mailbox positions: ', end.error);
      if (guard.isCurrent()) {
        // Meanwhile the profile may have arrived with another order, from this device or another one.
        const known = getState().user.data?.mailboxPositions ?? [];
        dispatch(showOrder(formerIds, known === mailboxPositions ? formerPositions : known));
      }
      return end;
    });
  };
