/**
 * `fetch` with the service's cookies, which hold the sessions. The browser sends them to another port only with
 * `credentials`. It must cache no answer: the next account would get it too, and mail must not lie on the disk
 * unencrypted.
 */
export const httpFetch: typeof fetch = (input, init) =>
  fetch(input, { ...init, credentials: 'include', cache: 'no-store' });

/** The whole body of an answer. Rejects when the connection breaks. */
export async function readBytes(response: Response): Promise<Uint8Array<ArrayBuffer>> {
  return new Uint8Array(await response.arrayBuffer());
}
