import { useEffect } from 'react';
import { onAppStateChange } from '@/platform/appState';
import { onConnectivityChange } from '@/platform/connectivity';
import { useAppDispatch } from '@/store/hooks';
import { tellUntoldLogouts } from './tellLogout';

/**
 * Reports unfinished logouts at the start, and when the application or the network returns, even without an account.
 */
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
