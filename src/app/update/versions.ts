/**
 * Reads a version as three numbers and compares two of them from major to patch, so 1.10.0 stands
 * above 1.9.9.
 */
type Version = [major: number, minor: number, patch: number];

/** Ignores all characters except digits and full stops. */
export function parseVersion(text: string): Version {
  // Missing parts count as 0 and further ones are dropped: '1.2' gives 1, 2, 0.
  const [major = 0, minor = 0, patch = 0] = text
    .replace(/[^0-9.]/g, '')
    .split('.')
    .map(Number);
  return [major, minor, patch];
}

export function compareVersions(a: string, b: string): -1 | 0 | 1 {
  const [first, second] = [parseVersion(a), parseVersion(b)];
  // The first part that differs decides: 2.1.0 beside 2.0.9 gives 0, 1, -9, and the 1 wins.
  const difference = first.map((part, index) => part - second[index]!).find((part) => part !== 0) ?? 0;
  return difference === 0 ? 0 : difference < 0 ? -1 : 1;
}

export const isVersionLessThan = (a: string, b: string): boolean => compareVersions(a, b) < 0;
export const isVersionGreaterOrEqual = (a: string, b: string): boolean => compareVersions(a, b) >= 0;
