import { useEffect } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import { userApi } from '@/api/layers/userApi';
import { onAppStateChange } from '@/platform/appState';
import { analytics } from './analytics';
import { useAppSelector } from './storeHooks';

/** Counts openings and departures, and looks at the profile again when somebody comes back. */
export function useForegroundWatcher(): void {
  const isAuthenticated = useAppSelector(userSelectors.isAuthenticated);
  const [fetchProfile] = userApi.useLazyGetProfileQuery();
  useEffect(() => {
    const stopListening = onAppStateChange((state) => {
      if (state === 'background') analytics.logAppBackground();
      if (state !== 'active') return;
      analytics.logAppOpen();
      if (isAuthenticated) fetchProfile();
    });
    analytics.init().then(() => analytics.logAppOpen());
    return stopListening;
  }, [isAuthenticated, fetchProfile]);
}
