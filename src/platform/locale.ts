/** The device's time zone by its IANA name, such as "Europe/Zurich". */
export const getDeviceTimeZone = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone;
