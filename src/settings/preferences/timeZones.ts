import { rawTimeZones } from '@vvo/tzdb';

/** Places that share their time, under the name of one of them. */
export interface TimeZoneGroup {
  label: string;
  /** Shown right after "UTC", as it is without summer time. */
  utc: string;
  /** Zone identifiers; the first one stands for the group. */
  cities: readonly string[];
}

/** Of devices that were never told where they are. */
const NOWHERE = { name: 'UTC', group: ['UTC', 'Etc/UTC', 'Etc/GMT', 'GMT'], rawOffsetInMinutes: 0 };

/**
 * Morocco and Western Sahara put their clocks back for Ramadan alone. The list has that hour for the rule and calls the rest
 * of the year summer time.
 */
const BACK_FOR_RAMADAN = new Set(['Africa/Casablanca', 'Africa/El_Aaiun']);
const USUAL_THERE = 60;

function writeOffset(minutes: number): string {
  const size = Math.abs(minutes);
  const pad = (part: number) => String(part).padStart(2, '0');
  return `${minutes < 0 ? '-' : '+'}${pad(Math.floor(size / 60))}:${pad(size % 60)}`;
}

/** From west to east, and by name where it is equally late. */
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

/** "America/New_York" reads "New York". */
export function getCityName(zone: string): string {
  return zone.slice(zone.lastIndexOf('/') + 1).replaceAll('_', ' ') || zone;
}
