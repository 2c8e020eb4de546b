/*
 * Fetches the values of Firebase Remote Config and returns them as texts, with the given defaults
 * for keys that have no fetched value. The interval and the defaults are set before the fetch, so
 * that they already apply to it.
 */
import { getApps } from '@react-native-firebase/app';
import { fetchAndActivate, getAll, getRemoteConfig } from '@react-native-firebase/remote-config';
import type { fetchRemoteConfig as fetchInPage } from './remoteConfig';

export type { RemoteValues } from './remoteConfig';

const MIN_FETCH_INTERVAL_MS = 15 * 60_000;

export const hasRemoteConfig = (): boolean => getApps().length > 0;

export const fetchRemoteConfig: typeof fetchInPage = async (defaults) => {
  const service = getRemoteConfig();
  service.settings = { ...service.settings, minimumFetchIntervalMillis: MIN_FETCH_INTERVAL_MS };
  service.defaultConfig = { ...defaults };
  // Within 15 minutes of the last fetch the service uses its stored values. A failure rejects the
  // whole call, so the caller doesn't get the defaults either.
  await fetchAndActivate(service);
  return Object.fromEntries(Object.entries(getAll(service)).map(([key, value]) => [key, value.asString()]));
};
