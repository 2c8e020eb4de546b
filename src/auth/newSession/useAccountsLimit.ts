import { canAddAccount } from '@/accounts/accountList';
import { ACCOUNTS_LIMIT_ERROR_MESSAGE } from '@/accounts/registry';
import { userSelectors } from '@/accounts/userSelectors';
import { useAppSelector } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';

/** Called before a further account is added. If the device has no room for it, tells the user and returns false. */
export function useAccountsLimit(): () => boolean {
  const isFull = useAppSelector((state) => !canAddAccount(userSelectors.getAccounts(state)));
  return () => {
    if (isFull) VorlixAlert.alert('Account limit', ACCOUNTS_LIMIT_ERROR_MESSAGE);
    return !isFull;
  };
}
