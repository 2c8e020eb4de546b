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
import { withTimeLimit } from '@/platform/timeLimit';

/**
 * True if the service itself refused, so that another try would fail too. An error page from a proxy doesn't count.
 */
const isRefusal = (error: ApiError) => !isOutage(error) && error.data !== undefined;

/** After a start without accounts the push token isn't in memory, so the phone is asked. */
const askForPushToken = () => withTimeLimit(getPushToken().catch(() => null));

function reportUntold(error: unknown): void {
  console.warn('[Accounts] The service could not be told:', error);
}

/**
 * Sends a request for the given account, even if another one is active. Resolves to the error, if any, within seconds.
 * A caller that ends a session gives its signal, and has renewed the session already.
 */
export async function sendFor(
  account: DeviceAccount,
  request: ApiRequest,
  signal?: AbortSignal,
): Promise<ApiError | undefined> {
  const prepared = prepareRequest({ ...request, answer: 'status' });
  const send = () =>
    sendRequest(prepared, {
      baseUrl: BASE_URL,
      prepareHeaders: (headers) => applyAuthHeaders(headers, getAccountCredentials(account)),
      signal,
    });
  let { error } = await send();
  // The session of an account in the background has often expired.
  const mayBeRenewed = error?.status === 401 && !signal && account.userId !== '';
  if (mayBeRenewed && (await refreshAuthSession(account.userId).catch(() => false))) {
    ({ error } = await send());
  }
  if (error) reportUntold(error);
  return error;
}

/**
 * Turns the account's push messages to this device on or off. Never fails. False when the service could not be reached.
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
      // The next start registers the account again if it is still on the device.
      if (error || !enabled) forgetSyncedAccount(account.userId);
      return !error || isRefusal(error);
    });
  } catch (error) {
    reportUntold(error);
    return true;
  }
}
