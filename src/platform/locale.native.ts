import { getCalendars, getLocales } from 'expo-localization';

export const getDeviceLocale = (): string => getLocales()[0].languageTag;

export const getDeviceTimeZone = (): string => getCalendars()[0].timeZone ?? 'UTC';
