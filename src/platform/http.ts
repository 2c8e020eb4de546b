/**
 * `fetch` with the service's cookies, which hold the sessions; pages on another port than the service need it said. No
 * answer is kept: it would serve the next account as well, and mail is not for the disk.
 */
export const httpFetch: typeof fetch = (input, init) =>
  fetch(input, { ...init, credentials: 'include', cache: 'no-store' });

/** The whole body of an answer. Rejects when the connection breaks on the way. */
export async function readBytes(response: Response): Promise<Uint8Array<ArrayBuffer>> {
  return new Uint8Array(await response.arrayBuffer());
}
