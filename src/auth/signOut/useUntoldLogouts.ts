import { useEffect } from 'react';
import { onConnectivityChange } from '@/platform/connectivity';
import { useAppDispatch } from '@/store/hooks';
import { tellUntoldLogouts } from './tellLogout';

/** At the start and whenever the network is back, also with nobody signed in. */
export function useUntoldLogouts(): void {
  const dispatch = useAppDispatch();
  useEffect(() => {
    dispatch(tellUntoldLogouts());
    return onConnectivityChange((isOnline) => {
      if (isOnline) dispatch(tellUntoldLogouts());
    });
  }, [dispatch]);
}
