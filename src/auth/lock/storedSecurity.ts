import { storage } from '@/platform/storage';
import type { SecurityState, StoredSecurityData } from '../types';
import {
  createPinVerifier,
  DEFAULT_LOCK_TIME,
  getBlockEnd,
  getPlatformBiometryType,
  isLockTimeOption,
} from './pin';

const SECURITY_KEY = 'security_data';
/** Before verifiers were kept, the record held the PIN itself. */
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

/** Without a block there is no `blockUntil` in the record: JSON leaves it out by itself. */
function write(record: StoredSecurityData): void {
  try {
    storage.set(SECURITY_KEY, JSON.stringify(record));
  } catch (error) {
    console.error('[Security] The app lock could not be stored:', error);
  }
}

function read(): Partial<StoredSecurityData> {
  try {
    const record: unknown = JSON.parse(storage.getString(SECURITY_KEY) || '{}');
    return record && typeof record === 'object' ? record : {};
  } catch {
    return {};
  }
}

/**
 * Optional security means none, and either choice has finished the set-up. Otherwise the set-up would open before the
 * lock of an older record, and take a new PIN from whoever holds the phone.
 */
export function normalizeStoredSecurityData(
  stored: Partial<StoredSecurityData>,
): Partial<StoredSecurityData> {
  if (stored.pinCode) return { ...stored, isSecurityOptional: false, isSecuritySetupCompleted: true };
  return stored.isSecurityOptional === true ? { ...stored, isSecuritySetupCompleted: true } : stored;
}

export type WrongPins = Pick<SecurityState, 'failedAttempts' | 'blockUntil'>;

/** As this tab or another one counted them last. A block that ran out has ended. */
export function readWrongPins(now: number, stored: Partial<StoredSecurityData> = read()): WrongPins {
  const blockUntil = getBlockEnd(stored.blockUntil, now);
  if (blockUntil !== undefined) return { failedAttempts: stored.failedAttempts ?? 0, blockUntil };
  return { failedAttempts: stored.blockUntil ? 0 : (stored.failedAttempts ?? 0) };
}

/** A stored PIN locks the application at every start. */
export function loadSecurityState(): SecurityState {
  const stored = normalizeStoredSecurityData(read());
  const isPlainPin = PLAIN_PIN.test(stored.pinCode ?? '');
  const pinCode = isPlainPin ? createPinVerifier(stored.pinCode ?? '') : stored.pinCode || null;
  const wrongPins = readWrongPins(Date.now(), stored);
  const state: SecurityState = {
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
  if (isPlainPin) write(toRecord(state));
  return state;
}

/** Writes the record when a stored field changed. The others stay as another tab may have left them. */
export function storeSecurityState(before: SecurityState, after: SecurityState): void {
  const former = toRecord(before);
  const record = toRecord(after);
  const changes = Object.entries(record).filter(([field, value]) => value !== Reflect.get(former, field));
  if (changes.length > 0) write({ ...record, ...read(), ...Object.fromEntries(changes) });
}

export function clearStoredSecurity(): void {
  try {
    storage.remove(SECURITY_KEY);
  } catch (error) {
    console.error('[Security] The stored app lock could not be removed:', error);
  }
}
