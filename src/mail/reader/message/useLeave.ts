import { useNavigation } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { guardAccount } from '@/accounts/accountGuard';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';

/**
 * Goes back once, however many reasons there are: a second step would take the screen behind away too. One reason is that
 * another account is active now: a message belongs to the one that opened it.
 */
export function useLeave(): () => void {
  const navigation = useNavigation();
  const hasLeft = useRef(false);
  const leave = useStableCallback(() => {
    if (hasLeft.current || !navigation.canGoBack()) return;
    hasLeft.current = true;
    navigation.goBack();
  });

  const { getState } = useStore<StoreState>();
  const [account] = useState(() => guardAccount(getState));
  const isAccountCurrent = useAppSelector(() => account.isCurrent());
  useEffect(() => {
    if (!isAccountCurrent) leave();
  }, [isAccountCurrent, leave]);
  return leave;
}
