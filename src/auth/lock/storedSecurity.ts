import { storage } from '@/platform/storage';
import type { SecurityState, StoredSecurityData } from '../types';
import { createPinVerifier, DEFAULT_LOCK_TIME, getPlatformBiometryType, isLockTimeOption } from './pin';

const SECURITY_KEY = 'security_data';
/** Before verifiers were kept, the record held the PIN itself. */
const PLAIN_PIN = /^\d{4}$/;

/** Without a block there is no `blockUntil` in the record, and JSON leaves it out by itself. */
function toStoredText(state: SecurityState): string {
  const record: StoredSecurityData = {
    pinCode: state.pinCode,
    isSecurityOptional: state.isSecurityOptional,
    biometryEnabled: state.biometryEnabled,
    biometryType: state.biometryType,
    lockTime: state.lockTime,
    failedAttempts: state.failedAttempts,
    blockUntil: state.blockUntil,
    isSecuritySetupCompleted: state.isSecuritySetupCompleted,
  };
  return JSON.stringify(record);
}

function write(text: string): void {
  try {
    storage.set(SECURITY_KEY, text);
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

/** A stored PIN locks the application at every start; a block that ran out meanwhile has ended. */
export function loadSecurityState(): SecurityState {
  const stored = normalizeStoredSecurityData(read());
  const isPlainPin = PLAIN_PIN.test(stored.pinCode ?? '');
  const pinCode = isPlainPin ? createPinVerifier(stored.pinCode ?? '') : stored.pinCode || null;
  const isBlocked = (stored.blockUntil ?? 0) > Date.now();
  const isBlockOver = stored.blockUntil != null && !isBlocked;
  const state: SecurityState = {
    pinCode,
    isPinChecked: !pinCode,
    isSecurityOptional: stored.isSecurityOptional ?? false,
    biometryEnabled: stored.biometryEnabled ?? false,
    biometryType: getPlatformBiometryType(stored.biometryType ?? null),
    biometryAvailable: false,
    lockTime: isLockTimeOption(stored.lockTime) ? stored.lockTime : DEFAULT_LOCK_TIME,
    failedAttempts: isBlockOver ? 0 : (stored.failedAttempts ?? 0),
    ...(isBlocked && { blockUntil: stored.blockUntil }),
    isBlocked,
    isInSetupProcess: false,
    isSecuritySetupCompleted: stored.isSecuritySetupCompleted ?? false,
    verificationFailedAttempts: 0,
  };
  if (isPlainPin) write(toStoredText(state));
  return state;
}

/** Writes the whole record when a stored field changed. */
export function storeSecurityState(before: SecurityState, after: SecurityState): void {
  const text = toStoredText(after);
  if (text !== toStoredText(before)) write(text);
}

export function clearStoredSecurity(): void {
  try {
    storage.remove(SECURITY_KEY);
  } catch (error) {
    console.error('[Security] The stored app lock could not be removed:', error);
  }
}
