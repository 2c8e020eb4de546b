import { guardAccount } from '@/accounts/accountGuard';
import { getKnownSetting } from '@/addresses/known/known';
import { readProfile } from '@/auth/readProfile';
import { stripHtml } from '@/mail/bodies/plainText';
import { deviceClock, waitAtMost } from '@/platform/clock';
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

/** Waits for the profile if need be: the check is left out only if it's known to be off. */
const isCheckWanted = (): AppThunk<Promise<boolean>> => async (dispatch, getState) => {
  const guard = guardAccount(getState);
  const isOn = () => getKnownSetting(getState(), 'securityHelperEnabled');
  if (isOn() === null) await dispatch(readProfile());
  return guard.isCurrent() && isOn() !== false;
};

/** How long the check may hold a letter. */
const PATIENCE_MS = 5000;

/** Null when nothing was found, when the user has turned the check off, or when the service doesn't answer in time. */
export const checkForSensitiveContent =
  (html: string, subject: string): AppThunk<Promise<SensitiveContentReveals | null>> =>
  async (dispatch) => {
    let giveUp = () => {};
    const check = async () => {
      if (storage.getString(DISMISSED_KEY) === 'true' || !(await dispatch(isCheckWanted()))) return null;
      const { checkForSensitiveData } = securityHelperApi.endpoints;
      const request = dispatch(
        checkForSensitiveData.initiate(buildSecurityHelperRequest(html, subject), { track: false }),
      );
      giveUp = () => request.abort();
      const { data } = await request;
      return data?.subject || data?.message ? data : null;
    };
    const found = await waitAtMost(deviceClock, PATIENCE_MS, check(), null);
    giveUp();
    return found;
  };
