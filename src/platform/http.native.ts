import type { httpFetch as fetchInPage, readBytes as readInPage } from './http';

/** The option that keeps answers out of the browser's cache means nothing here; the header does. */
export const httpFetch: typeof fetchInPage = (input, init) => {
  const headers = new Headers(init?.headers);
  headers.set('cache-control', 'no-store');
  return fetch(input, { ...init, headers, credentials: 'include' });
};

/**
 * Read as it comes: asked for at once, a body that broke off is handed out as if it were complete, and half a file
 * would pass for a whole one.
 */
export const readBytes: typeof readInPage = async (response) => {
  const chunks: Uint8Array[] = [];
  const reader = response.body?.getReader();
  for (let read = await reader?.read(); read && !read.done; read = await reader?.read()) {
    chunks.push(read.value);
  }
  const bytes = new Uint8Array(chunks.reduce((length, chunk) => length + chunk.length, 0));
  let offset = 0;
  for (const chunk of chunks) {
    bytes.set(chunk, offset);
    offset += chunk.length;
  }
  return bytes;
};
