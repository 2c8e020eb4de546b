/** In UTF-16 units. */
export const RECOVERY_EMAIL_MAX_LENGTH = 254;
export const RECOVERY_EMAIL_REQUIRED = 'This field cannot be empty';
export const RECOVERY_EMAIL_WRONG_FORMAT = 'Wrong email format';

/** Addresses in any script: letters and digits of every alphabet count on both sides of the at sign. */
export const RECOVERY_EMAIL_REGEX =
  /^(?!\.)(?!.*\.\.)(?=[^@]*[\p{L}\p{N}])[^\s@]*[^\s@.]@(?:[\p{L}\p{N}](?:[\p{L}\p{N}-]*[\p{L}\p{N}])?\.)+[\p{L}\p{N}](?:[\p{L}\p{N}-]*[\p{L}\p{N}])?$/u;

export const normalizeRecoveryEmail = (text: string): string => text.trim();

/** Spares the service obviously wrong addresses; undefined for one that is worth asking about. */
export function validateRecoveryEmail(text: string): string | undefined {
  const address = normalizeRecoveryEmail(text);
  if (address === '') return RECOVERY_EMAIL_REQUIRED;
  const isShort = address.length <= RECOVERY_EMAIL_MAX_LENGTH;
  return isShort && RECOVERY_EMAIL_REGEX.test(address) ? undefined : RECOVERY_EMAIL_WRONG_FORMAT;
}
