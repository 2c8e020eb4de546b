/*
 * Finds the first reason why a letter may not be sent and returns it as a text for the user.
 * Recipients are checked before the password settings, which matter only for that type of
 * encryption. The time is an argument, so the caller decides what counts as now.
 */
import type { ComposerForm, ComposerRecipient } from '../types';

export const COMPOSER_RECIPIENT_LIMITS = { to: 30, cc: 30, bcc: 10 } as const;

export type RecipientField = keyof typeof COMPOSER_RECIPIENT_LIMITS;

const FIELDS: readonly [field: RecipientField, name: string][] = [
  ['to', 'To'],
  ['cc', 'Cc'],
  ['bcc', 'Bcc'],
];

const LONGEST_PASSWORD = 100;
/** Recipients need time to open the letter before it expires. */
export const MIN_EXPIRY_MS = 15 * 60_000;

/**
 * Takes undefined too, so the first entry of an empty To list counts as one without an address.
 */
const hasAddress = (recipient: ComposerRecipient | undefined) => !!recipient?.address.trim();

/** Why the letter may not be sent as it is; null when it may. */
export function findSendObstacle(form: ComposerForm, now: number): string | null {
  if (!hasAddress(form.to[0])) return 'Please specify a valid recipient';
  if (!form.to.every(hasAddress)) return 'Some recipients are missing email addresses';
  for (const [field, name] of FIELDS) {
    const limit = COMPOSER_RECIPIENT_LIMITS[field];
    if (form[field].length > limit) return `Too many recipients in ${name}. Maximum is ${limit}`;
  }
  if (FIELDS.some(([field]) => form[field].some(({ valid }) => !valid))) {
    return 'Invalid email addresses detected. Please check and correct.';
  }
  return form.encryption.encryptionType === 'Encrypt by password' ? findPasswordObstacle(form, now) : null;
}

function findPasswordObstacle({ encryption }: ComposerForm, now: number): string | null {
  const { password = '', expiration = '' } = encryption.passwordSettings ?? {};
  const { length } = password.trim();
  if (length === 0) return 'Password cannot be empty';
  if (length > LONGEST_PASSWORD) return 'Use up to 100 symbols';
  // An empty or unreadable expiration parses to NaN, and a comparison with NaN is false, so it is
  // refused like one that is too early.
  const isInTime = Date.parse(expiration) >= now + MIN_EXPIRY_MS;
  return isInTime ? null : 'Expiration must be at least 15 minutes from now';
}
