import { useEffect } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import { aliasApi } from '@/addresses/aliases/aliasApi';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { selectIsOpen } from '@/auth/lock/securitySelectors';
import { useAppDispatch, useAppSelector } from '@/store/hooks';

/** Loads the user's addresses and the limit of hidden ones each time the user signs in or unlocks the application. */
export function useAddressRefresh(): void {
  const dispatch = useAppDispatch();
  const isOpen = useAppSelector(selectIsOpen);
  const userId = useAppSelector(userSelectors.getActiveUserId);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another account has other addresses
  useEffect(() => {
    if (!isOpen) return;
    dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ASK_SERVICE));
    dispatch(aliasApi.endpoints.getHmmNumberAndLimit.initiate(undefined, ASK_SERVICE));
  }, [isOpen, userId, dispatch]);
}
