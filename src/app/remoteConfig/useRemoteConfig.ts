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

/** Asks the configuration service at the start, and every quarter of an hour while the application is in use. */
export function useRemoteConfig(): void {
  const dispatch = useAppDispatch();
  useEffect(() => {
    if (!hasRemoteConfig()) {
      console.info('[RemoteConfig] This build has no configuration service: its own values hold');
      return;
    }
    const load = async () => {
      try {
        dispatch(setConfig(parseRemoteConfigGetAll(await fetchRemoteConfig(DEFAULTS))));
        return true;
      } catch (error) {
        console.warn('[RemoteConfig] The values in force stay:', error);
        return false;
      }
    };
    // Who began without an answer is left in peace until the next start: no prompt comes up in the middle of a letter.
    void load().then((isLoaded) => isLoaded && dispatch(setIsLoadedConfig(true)));
    const timer = setInterval(() => getAppState() === 'active' && void load(), REFRESH_MS);
    return () => clearInterval(timer);
  }, [dispatch]);
}
