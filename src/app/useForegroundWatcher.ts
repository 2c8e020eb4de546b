import { useEffect } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import { analytics } from '@/analytics';
import { userApi } from '@/auth/userApi';
import { onAppStateChange } from '@/platform/appState';
import { useAppSelector } from '@/store/hooks';

/**
 * Reports to the analytics when the user opens and leaves the application, and refreshes the profile at each return.
 */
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
