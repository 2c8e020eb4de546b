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
  /** The push service has just given the device a new name. */
  token?: string;
  /** The application came back on screen: most often nothing has changed. */
  isReturn?: boolean;
}

/**
 * Keeps the service informed where each account's messages go. One occasion after another for the whole process: what an
 * earlier one has told is not told again.
 */
export function createDeviceRegistration({ dispatch, getState }: StoreAccess, clock: Clock) {
  let last: Promise<unknown> = Promise.resolve();
  let stopRetry = () => {};

  const isTold = (token: string): boolean => {
    const known = getSyncedDeviceRegistration();
    const isSame = known?.token === token && known.userId === getState().user.activeUserId;
    return isSame && known.notificationsEnabled;
  };

  /** False when the service has to be told again. */
  async function tellActive(token: string, enabled: boolean): Promise<boolean> {
    const body = await describeDevice(token, enabled);
    return inRegistrationOrder(async () => {
      const { accounts, activeUserId } = getState().user;
      const account = findAccount(accounts, activeUserId);
      if (!account || (enabled && (isTold(token) || isSilenced(account)))) return true;
      const guard = guardAccount(getState);
      const { error } = await dispatch(userApi.endpoints.putDevice.initiate(body, { track: false }));
      // The next account has an occasion of its own, and this copy would keep it from being told.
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
        // Whoever is leaving has been told "off", and that has to hold.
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

  /** For the session that is there now; the next one has its own. */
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
    // An account that can't be told isn't tried again each time somebody looks at the mail.
    if (isNews || !isReturn) await tellOthers(token, true);
  }

  /** Tells whatever the service doesn't know yet. To be called whenever something of it may have changed. */
  async function synchronize(occasion: Occasion = {}): Promise<void> {
    if (!isPushAvailable() || !userSelectors.isAuthenticated(getState())) return;
    const permission = await getNotificationPermissionStatus();
    if (permission === 'unknown') return;
    const isAllowed = permission === 'granted';
    const token = isAllowed ? (occasion.token ?? (await getPushToken().catch(() => null))) : null;
    if (token) rememberPushToken(token);
    // The push service may not be awake yet.
    else if (isAllowed) return scheduleRetry();
    const step = last.then(() => (token ? turnOn(token, occasion) : turnOff()));
    last = step.catch((error) => console.warn('[Push] The registration could not be stored:', error));
    await last;
  }

  return { synchronize, stop: () => stopRetry() };
}
