import { useEffect } from 'react';
import { getAppState } from '@/platform/appState';
import { fetchRemoteConfig, hasRemoteConfig } from '@/platform/remoteConfig';
import { useAppDispatch } from '@/store/hooks';
import { initialConfigState, setConfig, setIsLoadedConfig } from './remoteConfigSlice';
import { parseRemoteConfigGetAll } from './remoteValues';

const REFRESH_MS = 15 * 60_000;

const DEFAULTS = Object.fromEntries(
  Object.entries(initialConfigState.config).map(([key, value]) => [key, JSON.stringify(value)]),
);

/** Loads the remote configuration at the start, and every 15 minutes while the application is in use. */
export function useRemoteConfig(): void {
  const dispatch = useAppDispatch();
  useEffect(() => {
    if (!hasRemoteConfig()) {
      console.info('[RemoteConfig] This build has no configuration service: the default values apply');
      return;
    }
    const load = async () => {
      try {
        dispatch(setConfig(parseRemoteConfigGetAll(await fetchRemoteConfig(DEFAULTS))));
        return true;
      } catch (error) {
        console.warn('[RemoteConfig] The configuration could not be loaded:', error);
        return false;
      }
    };
    // Only the first attempt enables the prompts. After a failure they wait for the next start, so that none interrupts
    // the user's work.
    void load().then((isLoaded) => isLoaded && dispatch(setIsLoadedConfig(true)));
    const timer = setInterval(() => getAppState() === 'active' && void load(), REFRESH_MS);
    return () => clearInterval(timer);
  }, [dispatch]);
}
