/** The device's language and region as a tag, such as "en-GB". */
export const getDeviceLocale = (): string => Intl.DateTimeFormat().resolvedOptions().locale;

/** The device's time zone by its IANA name, such as "Europe/Zurich". */
export const getDeviceTimeZone = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone;
