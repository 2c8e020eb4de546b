import { storage } from '@/platform/storage';
import { isSameSession } from './accountList';
import type { DeviceAccount } from './types';

const DEVICE_ID_KEY = 'vorlix-device-id';
const PERMISSION_ASKED_KEY = 'vorlix-notif-permission-asked';
const SYNCED_TOKEN_KEY = 'vorlix-synced-device-token';
const SYNCED_ENABLED_KEY = 'vorlix-synced-device-notifications-enabled';
const SYNCED_USER_KEY = 'vorlix-synced-device-user';
const ALL_ACCOUNTS_SIGNATURE_KEY = 'vorlix-synced-device-all-accounts';

/** The push registration that the service last accepted for the active account. */
export interface SyncedDeviceRegistration {
  token: string;
  notificationsEnabled: boolean;
  /** Null for the session of an older version that has no id yet. */
  userId: string | null;
}

let knownPushToken: string | null = null;

/** Stores the token by which the push service knows this device, even before the mail service has accepted it. */
export function rememberPushToken(token: string): void {
  knownPushToken = token;
}

export const getKnownPushToken = (): string | null =>
  knownPushToken ?? getSyncedDeviceRegistration()?.token ?? null;

let lastRequest: Promise<unknown> = Promise.resolve();

/** Sends registrations one after another, so that an earlier "on" can't arrive after an "off". */
export function inRegistrationOrder<Result>(send: () => Promise<Result>): Promise<Result> {
  const result = lastRequest.then(send);
  lastRequest = result.catch(() => undefined);
  return result;
}

const silenced = new Map<string, DeviceAccount>();

/**
 * Keeps an account's notifications off while it signs out or its password is being changed: a registration that is
 * still running must not turn them on again.
 */
export function setSilenced(account: DeviceAccount, isSilent: boolean): void {
  if (isSilent) silenced.set(account.userId, account);
  else silenced.delete(account.userId);
}

/** A new session of the same account is not silenced. */
export const isSilenced = (account: DeviceAccount): boolean =>
  isSameSession(silenced.get(account.userId), account);

function setText(key: string, value: string | null | undefined): void {
  if (value) storage.set(key, value);
  else storage.remove(key);
}

/** The id of a device that can't store it. It lasts until the application ends. */
let unstoredDeviceId: string | undefined;

/**
 * An id that stays the same until the application is removed, also after a logout: the service counts devices by it.
 */
export async function getDeviceId(): Promise<string> {
  const known = unstoredDeviceId ?? storage.getString(DEVICE_ID_KEY);
  if (known) return known;
  const deviceId = `android_${Date.now()}_${Math.random().toString(36).slice(2, 11)}`;
  try {
    storage.set(DEVICE_ID_KEY, deviceId);
  } catch (error) {
    console.error('[Accounts] The device’s id could not be stored:', error);
    unstoredDeviceId = deviceId;
  }
  return deviceId;
}

export function getSyncedDeviceRegistration(): SyncedDeviceRegistration | null {
  const token = storage.getString(SYNCED_TOKEN_KEY);
  if (!token) return null;
  return {
    token,
    notificationsEnabled: storage.getBoolean(SYNCED_ENABLED_KEY) ?? false,
    userId: storage.getString(SYNCED_USER_KEY) || null,
  };
}

export function setSyncedDeviceRegistration(token: string, enabled: boolean, userId?: string | null): void {
  storage.set(SYNCED_TOKEN_KEY, token);
  storage.set(SYNCED_ENABLED_KEY, enabled);
  setText(SYNCED_USER_KEY, userId);
}

export function clearSyncedDeviceRegistration(): void {
  for (const key of [SYNCED_TOKEN_KEY, SYNCED_ENABLED_KEY, SYNCED_USER_KEY]) storage.remove(key);
}

/** Identifies the last complete registration of the device's other accounts. */
export function getAllAccountsDeviceSyncSignature(): string | null {
  return storage.getString(ALL_ACCOUNTS_SIGNATURE_KEY) || null;
}

export function setAllAccountsDeviceSyncSignature(signature: string | null): void {
  setText(ALL_ACCOUNTS_SIGNATURE_KEY, signature);
}

/** Call this if the service may have lost the account's registration. The next occasion then sends it again. */
export function forgetSyncedAccount(userId: string): void {
  if ((getSyncedDeviceRegistration()?.userId ?? '') === userId) clearSyncedDeviceRegistration();
  else setAllAccountsDeviceSyncSignature(null);
}

/** Removes all registrations, so that the next sign-in registers again. The device keeps its id. */
export function clearAllDeviceData(): void {
  clearSyncedDeviceRegistration();
  setAllAccountsDeviceSyncSignature(null);
}

export function getNotifPermissionAsked(): boolean {
  return storage.getBoolean(PERMISSION_ASKED_KEY) ?? false;
}

export function setNotifPermissionAsked(asked: boolean): void {
  storage.set(PERMISSION_ASKED_KEY, asked);
}
