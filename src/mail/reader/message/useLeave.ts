import { useEffect, useState } from 'react';
import { useStore } from 'react-redux';
import { guardAccount } from '@/accounts/accountGuard';
import { useLeaveScreen } from '@/navigation/useLeaveScreen';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';

/** Takes the screen away, also when another account is active now: a message belongs to the one that opened it. */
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
