/**
 * `fetch` with the service's cookies, which hold the sessions. The browser sends them to another port only with
 * `credentials`. It must cache no answer: the next account would get it too, and mail must not lie on the disk
 * unencrypted. Only `exchange` calls it.
 */
export const httpFetch: typeof fetch = (input, init) =>
  fetch(input, { ...init, credentials: 'include', cache: 'no-store' });

/** The least number of bytes that a whole answer has. The browser itself rejects one that is too short. */
export const getPromisedLength = (_head: Response): number => 0;

export const readText = (bytes: Uint8Array<ArrayBuffer>): string => new TextDecoder().decode(bytes);
