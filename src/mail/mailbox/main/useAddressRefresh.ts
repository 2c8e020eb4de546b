import { useEffect } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import { aliasApi } from '@/addresses/aliases/aliasApi';
import { ANEW } from '@/api/anew';
import { selectIsOpen } from '@/auth/lock/securitySelectors';
import { useAppDispatch, useAppSelector } from '@/store/hooks';

/** The addresses and how many hidden ones may be made: read whenever the user gets in. */
export function useAddressRefresh(): void {
  const dispatch = useAppDispatch();
  const isOpen = useAppSelector(selectIsOpen);
  const userId = useAppSelector(userSelectors.getActiveUserId);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another account has other addresses
  useEffect(() => {
    if (!isOpen) return;
    dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ANEW));
    dispatch(aliasApi.endpoints.getHmmNumberAndLimit.initiate(undefined, ANEW));
  }, [isOpen, userId, dispatch]);
}
