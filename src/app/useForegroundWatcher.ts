import { useEffect } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import { analytics } from '@/analytics';
import { userApi } from '@/auth/userApi';
import { onAppStateChange } from '@/platform/appState';
import { useAppSelector } from '@/store/hooks';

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
