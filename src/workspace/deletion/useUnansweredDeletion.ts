import { useEffect } from 'react';
import { onConnectivityChange } from '@/platform/connectivity';
import { useAppDispatch } from '@/store/hooks';
import { settleUnansweredDeletion } from './unansweredDeletion';

/** Runs at the start and whenever the network returns, whichever account is active. */
export function useUnansweredDeletion(): void {
  const dispatch = useAppDispatch();
  useEffect(() => {
    const settle = () => void dispatch(settleUnansweredDeletion());
    settle();
    return onConnectivityChange((isOnline) => isOnline && settle());
  }, [dispatch]);
}
