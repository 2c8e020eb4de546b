import { useEffect } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import { ANEW } from '@/api/anew';
import { aliasApi } from '@/api/layers/aliasApi';
import { useAppDispatch, useAppSelector } from '@/app/storeHooks';
import { selectIsOpen } from '@/auth/lock/securitySelectors';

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
