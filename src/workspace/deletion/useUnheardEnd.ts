import { useEffect } from 'react';
import { onConnectivityChange } from '@/platform/connectivity';
import { useAppDispatch } from '@/store/hooks';
import { settleUnheardEnd } from './unheardEnd';

/** At the start and whenever the network is back, whoever is on screen. */
export function useUnheardEnd(): void {
  const dispatch = useAppDispatch();
  useEffect(() => {
    const settle = () => void dispatch(settleUnheardEnd());
    settle();
    return onConnectivityChange((isOnline) => isOnline && settle());
  }, [dispatch]);
}
