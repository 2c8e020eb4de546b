import { UPDATE_URLS } from '@/deployment/hosts';
import { deviceInfo } from '@/platform/deviceInfo';

export const APP_UPDATE_CONFIG_KEY = 'app_update_config';

/** Which versions of one platform should or must be updated. */
export interface PlatformUpdateConfig {
  recommended: string;
  required: string;
  recommendedEnabled: boolean;
  requiredEnabled: boolean;
  /** The lowest installed version whose users are invited. If absent, all versions below `recommended`. */
  recommendedFrom?: string;
  storeUrl: string;
}

export interface AppUpdateConfig {
  ios: PlatformUpdateConfig;
  android: PlatformUpdateConfig;
  androidWeb: PlatformUpdateConfig;
  recommendedOncePerSession: boolean;
}

function builtInRule(storeUrl: string): PlatformUpdateConfig {
  return {
    recommended: deviceInfo.appVersion,
    required: '0.0.0',
    recommendedEnabled: false,
    requiredEnabled: false,
    storeUrl,
  };
}

/** Applies until the remote configuration has loaded: nobody is asked to update. */
export const initialAppUpdateConfig: AppUpdateConfig = {
  ios: builtInRule(UPDATE_URLS.ios),
  android: builtInRule(UPDATE_URLS.android),
  androidWeb: builtInRule(UPDATE_URLS.androidWeb),
  recommendedOncePerSession: true,
};
