import { stripHtml } from '@/mail/bodies/plainText';
import { storage } from '@/platform/storage';
import type { AppThunk } from '@/store/state';
import { securityHelperApi } from '../securityHelperApi';

const DISMISSED_KEY = 'securityHelperDismissed';

/** In which part of a letter the service found sensitive content. */
export interface SensitiveContentReveals {
  subject: boolean;
  message: boolean;
}

export const dismissSecurityHelper = (): void => storage.set(DISMISSED_KEY, 'true');

const buildSecurityHelperRequest = (html: string, subject: string) => ({
  text: stripHtml(html),
  ...(subject && { subject }),
});

/** Null when nothing was found, when the user has turned the check off, or when the service doesn't answer. */
export const checkForSensitiveContent =
  (html: string, subject: string): AppThunk<Promise<SensitiveContentReveals | null>> =>
  async (dispatch, getState) => {
    const isWanted = getState().user.data?.securityHelperEnabled === true;
    if (!isWanted || storage.getString(DISMISSED_KEY) === 'true') return null;
    const { checkForSensitiveData } = securityHelperApi.endpoints;
    const request = dispatch(
      checkForSensitiveData.initiate(buildSecurityHelperRequest(html, subject), { track: false }),
    );
    const { data } = await request;
    return data?.subject || data?.message ? data : null;
  };
