import { findAccount } from '@/accounts/accountList';
import { switchActiveAccount } from '@/accounts/resets';
import { userSelectors } from '@/accounts/userSelectors';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { messageApi } from '@/mail/lists/messageApi';
import { canNavigateTo, navigateToReader, waitForNavigationReady } from '@/navigation/navigationRef';
import { Paths } from '@/navigation/paths';
import type { StoreAccess } from '@/store/state';
import { getMessageNavigationParams } from './pushData';

const NAVIGATOR_PATIENCE_MS = 15_000;
const NAVIGATOR_POLL_MS = 100;

/** After a change of the account the navigator may be ready and still be rebuilding its screens. */
async function waitForReader(): Promise<boolean> {
  const deadline = Date.now() + NAVIGATOR_PATIENCE_MS;
  await waitForNavigationReady(NAVIGATOR_PATIENCE_MS);
  while (!canNavigateTo(Paths.Reader)) {
    if (Date.now() > deadline) return false;
    await new Promise((resolve) => setTimeout(resolve, NAVIGATOR_POLL_MS));
  }
  return true;
}

/** Opens the message that a notification is about, in the account that it was sent to. The reader marks it read. */
export async function handleNotificationOpen(
  { dispatch, getState }: StoreAccess,
  data: object,
): Promise<void> {
  const target = getMessageNavigationParams(data as Record<string, unknown>);
  if (!target || !userSelectors.isAuthenticated(getState())) return;

  const { userId } = target;
  const { accounts, activeUserId } = getState().user;
  if (userId && !findAccount(accounts, userId)) {
    console.warn('[Push] tap ignored: account not on device', userId);
    return;
  }
  if (userId && userId !== activeUserId) switchActiveAccount(dispatch, userId);
  const reader = getState().user.activeUserId;
  const { mailboxId } = target;
  void dispatch(
    messageApi.endpoints.refreshMessages.initiate({ mailbox: mailboxId, params: '' }, { track: false }),
  );
  void dispatch(mailboxApi.endpoints.refreshMailboxes.initiate(undefined, { track: false }));
  // Whoever changes the account meanwhile wants no letter of the former one.
  if ((await waitForReader()) && getState().user.activeUserId === reader) navigateToReader(target);
}
