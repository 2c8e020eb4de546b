import {
  forgetSyncedAccount,
  getDeviceId,
  getKnownPushToken,
  inRegistrationOrder,
  setSilenced,
} from '@/accounts/pushRegistration';
import type { DeviceAccount } from '@/accounts/types';
import { USER_URL } from '@/api/endpoints';
import { isOutage } from '@/api/outage';
import { applyAuthHeaders, getAccountCredentials } from '@/api/pipeline/authHeaders';
import { type ApiRequest, prepareRequest, sendRequest } from '@/api/pipeline/request';
import { refreshAuthSession } from '@/api/session';
import type { ApiError, DeviceRegistration } from '@/api/types';
import { BASE_URL } from '@/deployment/environment';
import { getPushToken } from '@/platform/notifications';
import { waitPatiently } from '@/platform/patience';

const REQUEST_TIMEOUT_MS = 15_000;

/** Said by the service itself, which will say the same next time. A firewall's page in its place says nothing. */
const isRefusal = (error: ApiError) => !isOutage(error) && error.data !== undefined;

/** After a start with nobody signed in only the phone itself knows under which name it was registered. */
const askForPushToken = () => waitPatiently(getPushToken().catch(() => null));

function reportUntold(error: unknown): void {
  console.warn('[Accounts] The service could not be told:', error);
}

/**
 * Speaks for the given account, whichever is active. Gives the failure, if any, and that within seconds. The signal is that of
 * a session which is being ended, and renewed for that already.
 */
export async function sendFor(
  account: DeviceAccount,
  request: ApiRequest,
  signal?: AbortSignal,
): Promise<ApiError | undefined> {
  const prepared = prepareRequest(request);
  const send = () =>
    sendRequest(prepared, {
      baseUrl: BASE_URL,
      prepareHeaders: (headers) => applyAuthHeaders(headers, getAccountCredentials(account)),
      signal,
      timeoutMs: REQUEST_TIMEOUT_MS,
    });
  let { error } = await send();
  // Of an account in the background the session has often run out.
  const mayBeRenewed = error?.status === 401 && !signal && account.userId !== '';
  if (mayBeRenewed && (await refreshAuthSession(account.userId).catch(() => false))) {
    ({ error } = await send());
  }
  if (error) reportUntold(error);
  return error;
}

/**
 * Turns the account's push messages to this device on or off; never fails. Without a push token there are none. False when
 * the service could not hear of it.
 */
export async function setAccountPushRegistration(
  account: DeviceAccount,
  enabled: boolean,
  signal?: AbortSignal,
): Promise<boolean> {
  setSilenced(account, !enabled);
  try {
    return await inRegistrationOrder(async () => {
      const token = getKnownPushToken() ?? (enabled ? null : await askForPushToken());
      if (!token) return true;
      const body: DeviceRegistration = {
        deviceId: await getDeviceId(),
        token,
        platform: 'android',
        notifications: { enabled },
      };
      const error = await sendFor(account, { url: USER_URL.PUT_DEVICE, method: 'PUT', body }, signal);
      // An account that stays although its messages were turned off hears of them again after the next start.
      if (error || !enabled) forgetSyncedAccount(account.userId);
      return !error || isRefusal(error);
    });
  } catch (error) {
    reportUntold(error);
    return true;
  }
}
