import { deviceInfo } from '@/platform/deviceInfo';

export const APP_UPDATE_CONFIG_KEY = 'app_update_config';

/** When one platform's users are invited or made to install a newer version. */
export interface PlatformUpdateConfig {
  recommended: string;
  required: string;
  recommendedEnabled: boolean;
  requiredEnabled: boolean;
  /** The lowest installed version that is invited; absent: every one below `recommended`. */
  recommendedFrom?: string;
  storeUrl: string;
}

export interface AppUpdateConfig {
  ios: PlatformUpdateConfig;
  android: PlatformUpdateConfig;
  androidWeb: PlatformUpdateConfig;
  recommendedOncePerSession: boolean;
}

const STORE_PAGES = {
  ios: 'https://apps.vorlix.example/ios',
  android: 'https://apps.vorlix.example/android',
  androidWeb: 'https://content.vorlix.example/update/vorlixmail.apk',
};

function builtInRule(storeUrl: string): PlatformUpdateConfig {
  return {
    recommended: deviceInfo.appVersion,
    required: '0.0.0',
    recommendedEnabled: false,
    requiredEnabled: false,
    storeUrl,
  };
}

/** In force until the remote configuration says otherwise: nobody is asked to update. */
export const initialAppUpdateConfig: AppUpdateConfig = {
  ios: builtInRule(STORE_PAGES.ios),
  android: builtInRule(STORE_PAGES.android),
  androidWeb: builtInRule(STORE_PAGES.androidWeb),
  recommendedOncePerSession: true,
};
