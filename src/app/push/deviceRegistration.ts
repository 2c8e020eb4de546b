import { guardAccount } from '@/accounts/accountGuard';
import {
  clearSyncedDeviceRegistration,
  getAllAccountsDeviceSyncSignature,
  getDeviceId,
  getSyncedDeviceRegistration,
  setAllAccountsDeviceSyncSignature,
  setSyncedDeviceRegistration,
} from '@/accounts/pushRegistration';
import { userSelectors } from '@/accounts/userSelectors';
import { USER_URL } from '@/api/endpoints';
import type { DeviceRegistration } from '@/api/types';
import { sendFor } from '@/auth/signOut/accountRequests';
import { userApi } from '@/auth/userApi';
import type { Clock } from '@/platform/clock';
import { getNotificationPermission, getPushToken } from '@/platform/notifications';
import type { StoreAccess } from '@/store/state';

const RETRY_DELAY_MS = 5 * 60_000;

const describeDevice = async (token: string, enabled: boolean): Promise<DeviceRegistration> => ({
  deviceId: await getDeviceId(),
  token,
  platform: 'android',
  notifications: { enabled },
});

/**
 * Keeps the service informed where each account's messages go. One step at a time for the whole process: what an earlier
 * one has told is not told again.
 */
export function createDeviceRegistration(store: StoreAccess, clock: Clock) {
  const { dispatch, getState } = store;
  let last: Promise<unknown> = Promise.resolve();
  let stopRetry = () => {};

  function enqueue<Result>(step: () => Promise<Result>): Promise<Result> {
    const result = last.then(step);
    last = result.catch(() => undefined);
    return result;
  }

  async function tellActive(token: string, enabled: boolean): Promise<boolean> {
    const { activeUserId } = getState().user;
    if (!userSelectors.isAuthenticated(getState())) return true;
    const known = getSyncedDeviceRegistration();
    const isKnown = known?.token === token && known.userId === activeUserId && known.notificationsEnabled;
    if (enabled && isKnown) return true;

    const guard = guardAccount(getState);
    const body = await describeDevice(token, enabled);
    if (!guard.isCurrent()) return true;
    const { error } = await dispatch(userApi.endpoints.putDevice.initiate(body, { track: false }));
    // The next account has a step of its own, and this copy would keep it from being told.
    if (!guard.isCurrent()) return true;
    if (error) {
      console.warn('[Push] Failed to sync device registration', error);
      return false;
    }
    if (enabled) setSyncedDeviceRegistration(token, true, activeUserId);
    else clearSyncedDeviceRegistration();
    return true;
  }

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
      const failure = await sendFor(account, { url: USER_URL.PUT_DEVICE, method: 'PUT', body });
      if (failure) isComplete = false;
    }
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

  async function synchronize(rotated?: string): Promise<boolean> {
    return enqueue(async () => {
      if (!userSelectors.isAuthenticated(getState())) return false;
      const permission = await getNotificationPermission();
      const known = getSyncedDeviceRegistration();
      if (permission === 'denied' && known?.notificationsEnabled) {
        await tellActive(known.token, false);
        await tellOthers(known.token, false);
      }
      if (permission !== 'granted') return false;
      const token = rotated ?? (await getPushToken().catch(() => null));
      if (!token) return false;
      stopRetry();
      const isTold = await tellActive(token, true);
      if (!isTold) scheduleRetry();
      await tellOthers(token, true);
      return isTold;
    });
  }

  return {
    /** Tells whatever the service doesn't know yet. To be called whenever something of it may have changed. */
    synchronize,
    stop: () => stopRetry(),
  };
}
