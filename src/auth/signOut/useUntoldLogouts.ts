import { useEffect } from 'react';
import { onAppStateChange } from '@/platform/appState';
import { onConnectivityChange } from '@/platform/connectivity';
import { useAppDispatch } from '@/store/hooks';
import { tellUntoldLogouts } from './tellLogout';

/** At the start and whenever the application or the network is back, also with nobody signed in. */
export function useUntoldLogouts(): void {
  const dispatch = useAppDispatch();
  useEffect(() => {
    const tell = () => dispatch(tellUntoldLogouts());
    tell();
    const endings = [
      onAppStateChange((state) => state === 'active' && tell()),
      onConnectivityChange((isOnline) => isOnline && tell()),
    ];
    return () => {
      for (const end of endings) end();
    };
  }, [dispatch]);
}
