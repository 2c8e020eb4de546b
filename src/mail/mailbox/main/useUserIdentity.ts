import { userSelectors } from '@/accounts/userSelectors';
import { useAppSelector } from '@/store/hooks';

/** Who is signed in: from the profile or, until it has come, from what the device remembers of the account. */
export function useUserIdentity() {
  const profile = useAppSelector(userSelectors.getUserData);
  const activeUserId = useAppSelector(userSelectors.getActiveUserId);
  const accounts = useAppSelector(userSelectors.getAccounts);
  const account = accounts.find(({ userId }) => userId === activeUserId);
  return {
    userId: activeUserId ?? profile?.id,
    userName: profile?.name || account?.fullName || account?.mainAddress || 'User',
    userAddress: profile?.address || account?.mainAddress,
  };
}
