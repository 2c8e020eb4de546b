export type ExpirationUrgency = 'minute' | 'hour' | 'day';

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;

/** How soon a password-protected message expires. Returns nothing without a valid date. */
export function getMessageExpirationUrgency(
  expiredAt: string | number | Date | null | undefined,
  now = Date.now(),
): ExpirationUrgency | undefined {
  const left = expiredAt ? new Date(expiredAt).getTime() - now : Number.NaN;
  if (Number.isNaN(left)) return undefined;
  if (left < HOUR_MS) return 'minute';
  return left < DAY_MS ? 'hour' : 'day';
}
