import { stripHtml } from '@/mail/bodies/plainText';
import { storage } from '@/platform/storage';
import type { AppThunk } from '@/store/state';
import { securityHelperApi } from '../securityHelperApi';

const DISMISSED_KEY = 'securityHelperDismissed';

/** What a letter would give away if it went out open. */
export interface SensitiveContentReveals {
  subject: boolean;
  message: boolean;
}

export const dismissSecurityHelper = (): void => storage.set(DISMISSED_KEY, 'true');

const buildSecurityHelperRequest = (html: string, subject: string) => ({
  text: stripHtml(html),
  ...(subject && { subject }),
});

/** Null when there is nothing to say of the letter, or nobody wants to know or could tell. */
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
