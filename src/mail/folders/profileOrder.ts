import type { UserProfile } from '@/accounts/types';
import type { StoreAccess } from '@/store/state';
import { folderColdStartCache } from './folderColdStartCache';
import { applyMailboxPositions } from './folderOrder';
import { mailboxActions } from './mailboxSlice';

/** Brings the folders into the order that the profile asks for; the next start shows them like this. */
export function orderFoldersByProfile({ dispatch, getState }: StoreAccess, profile: UserProfile): void {
  const { mailbox, user } = getState();
  if (mailbox.data.length === 0) return;
  const folders = applyMailboxPositions(mailbox.data, profile.mailboxPositions);
  dispatch(mailboxActions.setData(folders));
  folderColdStartCache.putMailboxes(user.activeUserId ?? profile.id, folders);
}
