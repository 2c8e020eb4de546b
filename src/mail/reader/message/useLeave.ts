import { useEffect, useState } from 'react';
import { useStore } from 'react-redux';
import { guardAccount } from '@/accounts/accountGuard';
import { useLeaveScreen } from '@/navigation/useLeaveScreen';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';

/** Closes the reader, also when the user has switched to another account: the message belongs to the one before. */
export function useLeave(): () => void {
  const leave = useLeaveScreen();
  const { getState } = useStore<StoreState>();
  const [account] = useState(() => guardAccount(getState));
  const isAccountCurrent = useAppSelector(() => account.isCurrent());
  useEffect(() => {
    if (!isAccountCurrent) leave();
  }, [isAccountCurrent, leave]);
  return leave;
}
