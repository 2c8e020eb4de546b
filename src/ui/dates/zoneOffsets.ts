/**
 * The device's offsets from UTC in winter and in summer. Changes when the device moves to another time zone, also to one
 * that differs only in summer. The name of the zone would tell the same, but reading it takes long.
 */
export function getZoneOffsets(): string {
  const year = new Date().getFullYear();
  return [0, 6].map((month) => new Date(year, month, 1).getTimezoneOffset()).join();
}
