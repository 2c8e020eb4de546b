import { userSelectors } from '@/accounts/userSelectors';
import { useAppSelector } from '@/store/hooks';

/**
 * Name and address of the signed-in user, from the profile. Until that has loaded, from what the device keeps of the
 * account.
 */
export function useUserIdentity() {
  const userAddress = useAppSelector(userSelectors.getMainAddress);
  return {
    userId: useAppSelector(userSelectors.getMailOwnerId),
    userName: useAppSelector(userSelectors.getVisibleName) || userAddress || 'User',
    userAddress,
  };
}
