import { guardAccount } from '@/accounts/accountGuard';
import { toStoredProfile, userActions } from '@/accounts/authSlice';
import { adoptAccount } from '@/accounts/resets';
import type { UserProfile } from '@/accounts/types';
import { aliasActions } from '@/addresses/aliasSlice';
import { applyMailboxPositions } from '@/mail/folders/folderModel';
import { mailboxActions } from '@/mail/folders/mailboxSlice';
import { folderColdStartCache } from '@/mail/lists/folderColdStartCache';
import type { StoreAccess } from '@/store/state';

const MAX_ALIASES = 15;

/** Stores the profile of the active account, and brings the folders into the order that it asks for. */
export async function receiveProfile(
  store: StoreAccess,
  pending: Promise<{ data: UserProfile }>,
  isMount: boolean,
): Promise<void> {
  const { dispatch, getState } = store;
  const guard = guardAccount(getState);
  dispatch(isMount ? userActions.setIsLoading(true) : userActions.setIsValidating(true));

  const answer = await pending.catch((failure) => {
    if (guard.isCurrent()) console.error('Failed to fetch profile: ', failure.error);
    return null;
  });
  if (!guard.isCurrent()) return;
  const profile = answer && toStoredProfile(answer.data);
  // A profile names its account as well as a header does.
  if (profile && (!profile.id || adoptAccount(store, profile.id))) {
    dispatch(userActions.setData(profile));
    dispatch(aliasActions.setMaxAliasesCount(MAX_ALIASES));
    orderFolders(store, profile);
  }
  dispatch(userActions.setIsValidating(false));
  dispatch(userActions.setIsLoading(false));
}

function orderFolders({ dispatch, getState }: StoreAccess, profile: UserProfile): void {
  const { mailbox, user } = getState();
  if (mailbox.data.length === 0) return;
  const folders = applyMailboxPositions(mailbox.data, profile.mailboxPositions);
  dispatch(mailboxActions.setData(folders));
  folderColdStartCache.putMailboxes(user.activeUserId ?? profile.id, folders);
}
