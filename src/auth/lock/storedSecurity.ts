import { removeForAll, writeBesideOthers } from '@/platform/sharedValues';
import { storage } from '@/platform/storage';
import type { SecurityState, StoredSecurityData } from '../types';
import { DEFAULT_LOCK_TIME, isLockTimeOption } from './lockTimes';
import { createPinVerifier, getBlockEnd, getPlatformBiometryType } from './pin';

const SECURITY_KEY = 'security_data';
/** Older records hold the PIN itself in place of a verifier. */
const PLAIN_PIN = /^\d{4}$/;

function toRecord(state: SecurityState): StoredSecurityData {
  return {
    pinCode: state.pinCode,
    isSecurityOptional: state.isSecurityOptional,
    biometryEnabled: state.biometryEnabled,
    biometryType: state.biometryType,
    lockTime: state.lockTime,
    failedAttempts: state.failedAttempts,
    blockUntil: state.blockUntil,
    isSecuritySetupCompleted: state.isSecuritySetupCompleted,
  };
}

/** JSON leaves out `blockUntil` while it is undefined. */
function write(record: StoredSecurityData): void {
  try {
    storage.set(SECURITY_KEY, JSON.stringify(record));
  } catch (error) {
    console.error('[Security] The app lock could not be stored:', error);
  }
}

/** Undefined if nothing is stored, or it can't be read. */
function findRecord(): Partial<StoredSecurityData> | undefined {
  try {
    const record: unknown = JSON.parse(storage.getString(SECURITY_KEY) || 'null');
    return record && typeof record === 'object' ? record : undefined;
  } catch {
    return undefined;
  }
}

const read = (): Partial<StoredSecurityData> => findRecord() ?? {};

/**
 * The user has finished the set-up by choosing a PIN or going without one. Older records lack that mark: the set-up
 * would open before the lock, and anyone who holds the phone could choose a new PIN.
 */
export function normalizeStoredSecurityData(
  stored: Partial<StoredSecurityData>,
): Partial<StoredSecurityData> {
  if (stored.pinCode) return { ...stored, isSecurityOptional: false, isSecuritySetupCompleted: true };
  return stored.isSecurityOptional === true ? { ...stored, isSecuritySetupCompleted: true } : stored;
}

export type WrongPins = Pick<SecurityState, 'failedAttempts' | 'blockUntil'>;

/** The count that this or another tab stored last. A block that is over no longer counts. */
export function readWrongPins(now: number, stored: Partial<StoredSecurityData> = read()): WrongPins {
  const blockUntil = getBlockEnd(stored.blockUntil, now);
  if (blockUntil !== undefined) return { failedAttempts: stored.failedAttempts ?? 0, blockUntil };
  return { failedAttempts: stored.blockUntil ? 0 : (stored.failedAttempts ?? 0) };
}

/** If a PIN is stored, the application starts locked. */
export function loadSecurityState(): SecurityState {
  const stored = read();
  const state = toState(stored);
  if (state.pinCode !== (stored.pinCode || null)) write(toRecord(state));
  return state;
}

/** The lock as another window has stored it. Undefined if nothing is stored, or it can't be read. */
export function readSharedSecurity(): SecurityState | undefined {
  const stored = findRecord();
  return stored && toState(stored);
}

function toState(record: Partial<StoredSecurityData>): SecurityState {
  const stored = normalizeStoredSecurityData(record);
  const isPlainPin = PLAIN_PIN.test(stored.pinCode ?? '');
  const pinCode = isPlainPin ? createPinVerifier(stored.pinCode ?? '') : stored.pinCode || null;
  const wrongPins = readWrongPins(Date.now(), stored);
  return {
    pinCode,
    isPinChecked: !pinCode,
    isSecurityOptional: stored.isSecurityOptional ?? false,
    biometryEnabled: stored.biometryEnabled ?? false,
    biometryType: getPlatformBiometryType(stored.biometryType ?? null),
    biometryAvailable: false,
    lockTime: isLockTimeOption(stored.lockTime) ? stored.lockTime : DEFAULT_LOCK_TIME,
    ...wrongPins,
    isBlocked: wrongPins.blockUntil !== undefined,
    isInSetupProcess: false,
    isSecuritySetupCompleted: stored.isSecuritySetupCompleted ?? false,
    verificationFailedAttempts: 0,
  };
}

/** Writes only the fields that changed. The others keep the value that another window may have stored. */
export function storeSecurityState(before: SecurityState, after: SecurityState): void {
  const former = toRecord(before);
  const record = toRecord(after);
  const changes = Object.entries(record).filter(([field, value]) => value !== Reflect.get(former, field));
  if (changes.length === 0) return;
  const wasStored = findRecord() !== undefined;
  writeBesideOthers(SECURITY_KEY, () => {
    const stored = findRecord();
    // Another window has signed out the last account meanwhile. The next person doesn't know the PIN.
    if (wasStored && !stored) return;
    write({ ...record, ...stored, ...Object.fromEntries(changes) });
  });
}

export function clearStoredSecurity(): void {
  try {
    removeForAll(SECURITY_KEY, () => storage.remove(SECURITY_KEY));
  } catch (error) {
    console.error('[Security] The stored app lock could not be removed:', error);
  }
}
