import { isLocalService } from '@/platform/buildSettings';
import { APP_CDN } from './deployment';
import { BASE_URL } from './environment';

/** The local service answers for the content host, on its own origin. */
export const toReachableContentUrl = (url: string): string =>
  isLocalService && url.startsWith(`${APP_CDN}/`) ? `${BASE_URL}/content${url.slice(APP_CDN.length)}` : url;
