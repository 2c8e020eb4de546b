import Constants from 'expo-constants';
import { isDevice } from 'expo-device';
import type { BuildSettings } from './buildSettings';

export const isLocalService: boolean = process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1';

const read = (name: string) => String(Constants.expoConfig?.extra?.[name] ?? '');

/**
 * 10.0.2.2 is the emulator's address for the machine it runs on. A phone on a cable needs `adb reverse tcp:4600
 * tcp:4600`.
 */
const localHost = isDevice ? '127.0.0.1:4600' : '10.0.2.2:4600';

const apiBaseUrl = read('API_BASE_URL');

export const buildSettings: BuildSettings =
  isLocalService && !apiBaseUrl
    ? {
        apiBaseUrl: `http://${localHost}`,
        apiEnv: '',
        identityBaseUrl: `http://${localHost}/identity`,
        wsBaseUrl: `ws://${localHost}`,
      }
    : {
        apiBaseUrl,
        apiEnv: read('API_ENV'),
        identityBaseUrl: read('IDENTITY_BASE_URL'),
        wsBaseUrl: read('WS_BASE_URL'),
      };
