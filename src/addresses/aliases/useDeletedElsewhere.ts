import { useEffect, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { guardAccount } from '@/accounts/accountGuard';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';

/** Calls `close` when the address that a page shows leaves the account's list: another device has deleted it. */
export function useDeletedElsewhere(isListed: boolean, close: () => void): void {
  const { getState } = useStore<StoreState>();
  const [account] = useState(() => guardAccount(getState));
  const wasListed = useRef(isListed);
  const leave = useStableCallback(close);
  useEffect(() => {
    if (wasListed.current && !isListed && account.isCurrent()) leave();
    wasListed.current = isListed;
  }, [isListed, account, leave]);
}
