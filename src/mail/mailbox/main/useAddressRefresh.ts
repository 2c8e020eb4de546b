import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { userSelectors } from '@/accounts/userSelectors';
import { aliasApi } from '@/addresses/aliases/aliasApi';
import { getKnownSignatures } from '@/addresses/known/known';
import { signatureApi } from '@/addresses/signatures/signatureApi';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { selectIsOpen } from '@/auth/lock/securitySelectors';
import { runWhenIdle } from '@/platform/idle';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';

/**
 * Loads the user's addresses and the limit of hidden ones each time the user signs in or unlocks the application. Loads
 * the signatures if this device has never read them, because the first letter may be written without a network.
 */
export function useAddressRefresh(): void {
  const store = useStore<StoreState>();
  const dispatch = useAppDispatch();
  const isOpen = useAppSelector(selectIsOpen);
  const userId = useAppSelector(userSelectors.getActiveUserId);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another account has other addresses
  useEffect(() => {
    if (!isOpen) return;
    dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ASK_SERVICE));
    dispatch(aliasApi.endpoints.getHmmNumberAndLimit.initiate(undefined, ASK_SERVICE));
    return runWhenIdle(() => {
      if (getKnownSignatures(store.getState())) return;
      dispatch(signatureApi.endpoints.getSignatures.initiate(undefined, ASK_SERVICE));
    });
  }, [isOpen, userId, store, dispatch]);
}
