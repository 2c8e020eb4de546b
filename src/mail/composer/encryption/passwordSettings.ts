/*
 * Supplies the default date, the display text and the check for the settings of password mail.
 * Dates travel as ISO strings in UTC, but are chosen and shown in the device's local time.
 */
import { MIN_EXPIRY_MS } from '@/mail/outbox/sending/sendForm';
import type { PasswordEncryptionSettings } from '@/mail/outbox/types';
import { MONTH_NAMES } from '@/ui/datePicker/dayNames';

const DEFAULT_EXPIRY_DAYS = 28;
const DEFAULT_EXPIRY_HOUR = 10;
export const LONGEST_PASSWORD = 100;

/**
 * `Date` carries surplus days into the next month: 5 February 2026 gives day 33, which becomes 5
 * March at 10:00.
 */
export function getDefaultExpiration(now = new Date()): string {
  const day = now.getDate() + DEFAULT_EXPIRY_DAYS;
  return new Date(now.getFullYear(), now.getMonth(), day, DEFAULT_EXPIRY_HOUR).toISOString();
}

/** "5 March 2026 at 10:00" */
export function formatExpiration(iso: string): string {
  const date = new Date(iso);
  if (Number.isNaN(date.getTime())) return 'Invalid date';
  const [hours, minutes] = [date.getHours(), date.getMinutes()].map((part) => String(part).padStart(2, '0'));
  return `${date.getDate()} ${MONTH_NAMES[date.getMonth()]} ${date.getFullYear()} at ${hours}:${minutes}`;
}

export interface PasswordSettingsErrors {
  password?: string;
  expiration?: string;
}

/** Returns the first error of the settings, if there is one. */
export function judgePasswordSettings(
  { password, expiration }: PasswordEncryptionSettings,
  now: number,
): PasswordSettingsErrors | null {
  // Trimmed before counting, so spaces alone count as empty and surrounding ones don't use up the
  // limit.
  const { length } = password.trim();
  if (length === 0) return { password: 'Password cannot be empty' };
  if (length > LONGEST_PASSWORD) return { password: 'Use up to 100 symbols' };
  const expiresAt = Date.parse(expiration);
  if (Number.isNaN(expiresAt)) return { expiration: 'Please select a valid expiration date' };
  // A date exactly at the minimum is accepted. The NaN check must come first, since NaN would pass
  // this comparison unnoticed.
  if (expiresAt < now + MIN_EXPIRY_MS) {
    return { expiration: 'Expiration must be at least 15 minutes from now' };
  }
  return null;
}
