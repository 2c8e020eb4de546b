import { userSelectors } from '@/accounts/userSelectors';
import { useAppSelector } from '@/store/hooks';

/**
 * Name and address of the signed-in user, from the profile. Until that has loaded, from what the device keeps of the
 * account.
 */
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
