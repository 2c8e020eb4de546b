import { rawTimeZones } from '@vvo/tzdb';

/** Places with the same time all year, under the name of one of them. */
export interface TimeZoneGroup {
  label: string;
  /** The offset without summer time, shown right after "UTC". */
  utc: string;
  /** Zone identifiers; the first one stands for the group. */
  cities: readonly string[];
}

/** The zone of devices on which none was set; the library's list lacks it. */
const NOWHERE = { name: 'UTC', group: ['UTC', 'Etc/UTC', 'Etc/GMT', 'GMT'], rawOffsetInMinutes: 0 };

/**
 * Morocco and Western Sahara set their clocks back only for Ramadan. The library takes that hour for standard time and
 * the rest of the year for summer time.
 */
const BACK_FOR_RAMADAN = new Set(['Africa/Casablanca', 'Africa/El_Aaiun']);
const USUAL_THERE = 60;

function writeOffset(minutes: number): string {
  const size = Math.abs(minutes);
  const pad = (part: number) => String(part).padStart(2, '0');
  return `${minutes < 0 ? '-' : '+'}${pad(Math.floor(size / 60))}:${pad(size % 60)}`;
}

/** Sorted from west to east, then by name. */
export function generateTimeZoneGroups(): TimeZoneGroup[] {
  return [NOWHERE, ...rawTimeZones]
    .map(({ name, group, rawOffsetInMinutes }) => ({
      name,
      group,
      city: getCityName(name),
      minutes: BACK_FOR_RAMADAN.has(name) ? USUAL_THERE : rawOffsetInMinutes,
    }))
    .sort((a, b) => a.minutes - b.minutes || (a.city < b.city ? -1 : 1))
    .map(({ name, group, minutes }) => ({
      label: name,
      utc: writeOffset(minutes),
      cities: [name, ...group.filter((zone) => zone !== name)],
    }));
}

/** "New York" for "America/New_York". */
export function getCityName(zone: string): string {
  return zone.slice(zone.lastIndexOf('/') + 1).replaceAll('_', ' ') || zone;
}
