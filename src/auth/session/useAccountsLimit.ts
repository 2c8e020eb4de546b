import { canAddAccount } from '@/accounts/accountList';
import { ACCOUNTS_LIMIT_ERROR_MESSAGE } from '@/accounts/registry';
import { userSelectors } from '@/accounts/userSelectors';
import { useAppSelector } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';

/** Asked before anything is sent for a further account: false, and a word about it, where the device has no room. */
export function useAccountsLimit(): () => boolean {
  const isFull = useAppSelector(
    (state) => userSelectors.isAuthenticated(state) && !canAddAccount(userSelectors.getAccounts(state)),
  );
  return () => {
    if (isFull) VorlixAlert.alert('Account limit', ACCOUNTS_LIMIT_ERROR_MESSAGE);
    return !isFull;
  };
}
