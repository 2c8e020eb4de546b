import { guardAccount } from '@/accounts/accountGuard';
import { findAccount, isSameSession } from '@/accounts/accountList';
import {
  clearSyncedDeviceRegistration,
  getAllAccountsDeviceSyncSignature,
  getDeviceId,
  getSyncedDeviceRegistration,
  inRegistrationOrder,
  isSilenced,
  rememberPushToken,
  setAllAccountsDeviceSyncSignature,
  setSyncedDeviceRegistration,
} from '@/accounts/pushRegistration';
import type { DeviceAccount } from '@/accounts/types';
import { userSelectors } from '@/accounts/userSelectors';
import { USER_URL } from '@/api/endpoints';
import type { DeviceRegistration } from '@/api/types';
import { sendFor } from '@/auth/signOut/accountRequests';
import { userApi } from '@/auth/userApi';
import type { Clock } from '@/platform/clock';
import { getNotificationPermissionStatus, getPushToken, isPushAvailable } from '@/platform/notifications';
import type { StoreAccess } from '@/store/state';

const RETRY_DELAY_MS = 5 * 60_000;

const describeDevice = async (token: string, enabled: boolean): Promise<DeviceRegistration> => ({
  deviceId: await getDeviceId(),
  token,
  platform: 'android',
  notifications: { enabled },
});

interface Occasion {
  /** A new token from the push service. */
  token?: string;
  /** The user has returned to the application. Most often nothing has changed. */
  isReturn?: boolean;
}

/**
 * Tells the service to which device the notifications of each account go. Calls run one after another, and a later one
 * doesn't repeat what an earlier one has told.
 */
export function createDeviceRegistration({ dispatch, getState }: StoreAccess, clock: Clock) {
  let last: Promise<unknown> = Promise.resolve();
  let stopRetry = () => {};

  const isTold = (token: string): boolean => {
    const known = getSyncedDeviceRegistration();
    const isSame = known?.token === token && known.userId === getState().user.activeUserId;
    return isSame && known.notificationsEnabled;
  };

  /** Registers the active account. Returns false if that has to be repeated. */
  async function tellActive(token: string, enabled: boolean): Promise<boolean> {
    const body = await describeDevice(token, enabled);
    return inRegistrationOrder(async () => {
      const { accounts, activeUserId } = getState().user;
      const account = findAccount(accounts, activeUserId);
      if (!account || (enabled && (isTold(token) || isSilenced(account)))) return true;
      const guard = guardAccount(getState);
      const { error } = await dispatch(userApi.endpoints.putDevice.initiate(body, { track: false }));
      // Another account is active now and gets its own registration. Storing this one would prevent that.
      if (!guard.isCurrent()) return true;
      if (error) {
        console.warn('[Push] Failed to sync device registration', error);
        return false;
      }
      if (enabled) setSyncedDeviceRegistration(token, true, activeUserId);
      else clearSyncedDeviceRegistration();
      return true;
    });
  }

  const isStaying = (account: DeviceAccount): boolean =>
    isSameSession(account, findAccount(getState().user.accounts, account.userId)) && !isSilenced(account);

  async function tellOthers(token: string, enabled: boolean): Promise<void> {
    const { accounts, activeUserId } = getState().user;
    const others = accounts.filter(({ userId }) => userId !== '' && userId !== activeUserId);
    if (others.length === 0) return;
    const ids = others.map(({ userId }) => userId).sort();
    const signature = `${token}|${ids.join(',')}`;
    if (enabled && signature === getAllAccountsDeviceSyncSignature()) return;

    const body = await describeDevice(token, enabled);
    let isComplete = true;
    for (const account of others) {
      const error = await inRegistrationOrder(async () =>
        // An account that is being removed has been registered with "off", which must stay.
        isStaying(account) ? sendFor(account, { url: USER_URL.PUT_DEVICE, method: 'PUT', body }) : undefined,
      );
      if (!error) continue;
      isComplete = false;
      const { userId } = account;
      const { status } = error;
      if (typeof status === 'number')
        console.warn('[Push] per-account device sync failed', { userId, status });
      else console.warn('[Push] per-account device sync error', { userId, error: error.error ?? status });
    }
    isComplete &&= others.every(isStaying);
    setAllAccountsDeviceSyncSignature(enabled && isComplete ? signature : null);
  }

  /** Only for the present session. The next one schedules its own. */
  function scheduleRetry(): void {
    stopRetry();
    const guard = guardAccount(getState);
    stopRetry = clock.after(RETRY_DELAY_MS, () => {
      if (guard.isCurrent()) void synchronize();
    });
  }

  async function turnOff(): Promise<void> {
    const known = getSyncedDeviceRegistration();
    if (!known?.notificationsEnabled) return;
    await tellActive(known.token, false);
    await tellOthers(known.token, false);
  }

  async function turnOn(token: string, { isReturn = false }: Occasion): Promise<void> {
    if (!userSelectors.isAuthenticated(getState())) return;
    const isNews = !isTold(token);
    stopRetry();
    if (!(await tellActive(token, true))) scheduleRetry();
    // After a failure for another account, a return to the application alone doesn't cause a new attempt.
    if (isNews || !isReturn) await tellOthers(token, true);
  }

  /**
   * Sends all registrations that the service doesn't have yet. Call it whenever an account, the token or the permission
   * may have changed.
   */
  async function synchronize(occasion: Occasion = {}): Promise<void> {
    if (!isPushAvailable() || !userSelectors.isAuthenticated(getState())) return;
    const permission = await getNotificationPermissionStatus();
    if (permission === 'unknown') return;
    const isAllowed = permission === 'granted';
    const token = isAllowed ? (occasion.token ?? (await getPushToken().catch(() => null))) : null;
    if (token) rememberPushToken(token);
    // The push service may not be ready yet.
    else if (isAllowed) return scheduleRetry();
    const step = last.then(() => (token ? turnOn(token, occasion) : turnOff()));
    last = step.catch((error) => console.warn('[Push] The registration could not be stored:', error));
    await last;
  }

  return { synchronize, stop: () => stopRetry() };
}
