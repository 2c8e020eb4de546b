import type { UserProfile } from '@/accounts/types';

const PARTS = {
  day: 'numeric',
  month: 'long',
  year: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
  second: '2-digit',
} as const;

/** Formats date and time in the device's language. Empty if the device doesn't know the zone. */
export function createClockText(
  timeFormat: UserProfile['timeFormat'],
  timeZone: string,
): (now: Date) => string {
  try {
    const hourCycle = timeFormat === '12h' ? 'h12' : 'h23';
    const formatter = new Intl.DateTimeFormat(undefined, { ...PARTS, hourCycle, timeZone });
    return (now) => formatter.format(now);
  } catch (error) {
    console.warn('[Settings] The device does not know this time zone:', error);
    return () => '';
  }
}
