import { UPDATE_URLS } from '@/deployment/hosts';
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
  ios: builtInRule(UPDATE_URLS.ios),
  android: builtInRule(UPDATE_URLS.android),
  androidWeb: builtInRule(UPDATE_URLS.androidWeb),
  recommendedOncePerSession: true,
};
