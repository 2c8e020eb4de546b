import Constants from 'expo-constants';
import type { BuildSettings } from './buildSettings';

export const isLocalService: boolean = process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1';

const read = (name: string) => String(Constants.expoConfig?.extra?.[name] ?? '');

export const buildSettings: BuildSettings = {
  apiBaseUrl: read('API_BASE_URL'),
  apiEnv: read('API_ENV'),
  identityBaseUrl: read('IDENTITY_BASE_URL'),
  wsBaseUrl: read('WS_BASE_URL'),
};
