import { StackActions, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { guardAccount } from '@/accounts/accountGuard';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';

/**
 * Takes the screen away, also from below another one, and once however many reasons there are: a second step would take
 * the screen behind away too. One reason is that another account is active now: a message belongs to the one that opened it.
 */
export function useLeave(): () => void {
  const navigation = useNavigation();
  const { key } = useRoute();
  const hasLeft = useRef(false);
  const leave = useStableCallback(() => {
    if (hasLeft.current || !navigation.canGoBack()) return;
    hasLeft.current = true;
    navigation.dispatch({ ...StackActions.pop(), source: key, target: navigation.getState()?.key });
  });

  const { getState } = useStore<StoreState>();
  const [account] = useState(() => guardAccount(getState));
  const isAccountCurrent = useAppSelector(() => account.isCurrent());
  useEffect(() => {
    if (!isAccountCurrent) leave();
  }, [isAccountCurrent, leave]);
  return leave;
}
