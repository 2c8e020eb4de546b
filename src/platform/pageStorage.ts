/** The browser's storage. It is missing outside of a page, and when the user blocks site data. */
export function findPageStorage(): Storage | undefined {
  try {
    return typeof document === 'undefined' ? undefined : globalThis.localStorage;
  } catch {
    return undefined;
  }
}
