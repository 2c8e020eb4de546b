/** The browser's storage: missing outside a page, and forbidden to pages whose visitor blocks site data. */
export function findPageStorage(): Storage | undefined {
  try {
    return typeof document === 'undefined' ? undefined : globalThis.localStorage;
  } catch {
    return undefined;
  }
}
