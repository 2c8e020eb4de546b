import { guardAccount } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import type { MailboxPosition } from '@/accounts/types';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { readProfile } from '@/auth/readProfile';
import { userApi } from '@/auth/userApi';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import type { AppThunk } from '@/store/state';
import { applyMailboxPositions, buildMailboxPositions } from '../../folders/folderModel';
import { mailboxActions } from '../../folders/mailboxSlice';
import { putInOrder } from '../reorder/reorderMotion';

const showOrder =
  (ids: readonly string[], mailboxPositions: MailboxPosition[]): AppThunk<void> =>
  (dispatch, getState) => {
    const { mailbox, user } = getState();
    const folders = applyMailboxPositions(putInOrder(mailbox.data, ids), mailboxPositions);
    dispatch(mailboxActions.setData(folders));
    // The next start shows folders before the profile tells their order.
    folderColdStartCache.putMailboxes(user.activeUserId ?? '', folders);
    if (user.data) dispatch(userActions.setData({ ...user.data, mailboxPositions }));
  };

/**
 * Shows the order at once and keeps it in the user's profile. When the service refuses, the former order comes back
 * and the answer is false.
 */
export const saveFolderOrder =
  (ids: readonly string[]): AppThunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    const { mailbox, user } = getState();
    const formerIds = mailbox.data.map(({ id }) => id);
    const formerPositions = user.data?.mailboxPositions ?? [];
    const mailboxPositions = buildMailboxPositions(putInOrder(mailbox.data, ids));
    // Folders may have been put into yet another order meanwhile.
    const isStillShown = () =>
      guard.isCurrent() && getState().user.data?.mailboxPositions === mailboxPositions;
    dispatch(showOrder(ids, mailboxPositions));

    const request = userApi.endpoints.updateProfile.initiate({ mailboxPositions }, { track: false });
    const { error } = await dispatch(request);
    if (!error) return true;
    console.error('Failed to update mailbox positions: ', error);
    // When the answer was lost, the profile tells whether the order arrived.
    const isLost = guard.isCurrent() && isOutage(error as ApiError);
    const isKnown = isLost && (await dispatch(readProfile())) && guard.isCurrent();
    if (isKnown && isStillShown()) return true;
    const positions = isKnown ? getState().user.data?.mailboxPositions : formerPositions;
    if (isKnown || isStillShown()) dispatch(showOrder(formerIds, positions ?? []));
    return false;
  };
