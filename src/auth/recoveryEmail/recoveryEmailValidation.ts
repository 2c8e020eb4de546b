/** In UTF-16 units. */
export const RECOVERY_EMAIL_MAX_LENGTH = 254;
export const RECOVERY_EMAIL_REQUIRED = 'This field cannot be empty';
export const RECOVERY_EMAIL_WRONG_FORMAT = 'Wrong email format';

/** Accepts addresses in any script, with letters and digits of every alphabet on both sides of the at sign. */
export const RECOVERY_EMAIL_REGEX =
  /^(?!\.)(?!.*\.\.)(?=[^@]*[\p{L}\p{N}])[^\s@]*[^\s@.]@(?:[\p{L}\p{N}](?:[\p{L}\p{N}-]*[\p{L}\p{N}])?\.)+[\p{L}\p{N}](?:[\p{L}\p{N}-]*[\p{L}\p{N}])?$/u;

export const normalizeRecoveryEmail = (text: string): string => text.trim();

/** Returns an error for an obviously wrong address, undefined for one that the service should check. */
export function validateRecoveryEmail(text: string): string | undefined {
  const address = normalizeRecoveryEmail(text);
  if (address === '') return RECOVERY_EMAIL_REQUIRED;
  const isShort = address.length <= RECOVERY_EMAIL_MAX_LENGTH;
  return isShort && RECOVERY_EMAIL_REGEX.test(address) ? undefined : RECOVERY_EMAIL_WRONG_FORMAT;
}
