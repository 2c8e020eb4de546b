/*
 * Leads from a pressed notification to its message in the reader. The account is settled first,
 * then the lists are refreshed, and navigation waits until the application is ready.
 */
import { guardAccount } from '@/accounts/accountGuard';
import { findAccount } from '@/accounts/accountList';
import { switchActiveAccount } from '@/accounts/resets';
import { userSelectors } from '@/accounts/userSelectors';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { messageApi } from '@/mail/lists/messageApi';
import { navigateToReader, waitForNavigationReady } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import type { StoreAccess } from '@/store/state';
import { enterWhenReady } from '../links/enteringApp';
import { leaveFormerScreens } from '../navigation/useMainAfterDeparture';
import { getMessageNavigationParams } from './pushData';

/** Opens a notification's message in the account that has received it. The reader marks it as read. */
export async function handleNotificationOpen(
  { dispatch, getState }: StoreAccess,
  data: object,
): Promise<void> {
  const target = getMessageNavigationParams(data as Record<string, unknown>);
  // Notifications that name no message, and presses while nobody is signed in, end here.
  if (!target || !userSelectors.isAuthenticated(getState())) return;

  const { userId } = target;
  const { accounts, activeUserId } = getState().user;
  // Must come before the switch, so that an account which has left the phone never becomes active.
  // Without a userId the message is looked up in the active account.
  if (userId && !findAccount(accounts, userId)) {
    console.warn('[Push] tap ignored: account not on device', userId);
    return;
  }
  if (userId && userId !== activeUserId) {
    switchActiveAccount(dispatch, userId);
    leaveFormerScreens();
  }
  // Taken after the switch. Taken earlier, the guard would belong to the former account and the
  // message wouldn't be opened.
  const account = guardAccount(getState);
  const { mailboxId } = target;
  // Neither refresh is awaited, so a slow network doesn't delay the reader.
  void dispatch(
    messageApi.endpoints.refreshMessages.initiate({ mailbox: mailboxId, params: '' }, { track: false }),
  );
  void dispatch(mailboxApi.endpoints.refreshMailboxes.initiate(undefined, { track: false }));
  // If the user switches accounts meanwhile, the message isn't opened.
  await enterWhenReady(waitForNavigationReady(Paths.Reader), () => navigateToReader(target), { account });
}
