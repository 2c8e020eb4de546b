/*
 * Takes the time zone of the device's first calendar, or UTC when that has none.
 */
import { getCalendars } from 'expo-localization';

export const getDeviceTimeZone = (): string => getCalendars()[0].timeZone ?? 'UTC';
