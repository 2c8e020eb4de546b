import type { httpFetch as fetchInPage, readBytes as readInPage } from './http';

/** The phone ignores the option `cache: 'no-store'`, so the header says it. */
export const httpFetch: typeof fetchInPage = (input, init) => {
  const headers = new Headers(init?.headers);
  headers.set('cache-control', 'no-store');
  return fetch(input, { ...init, headers, credentials: 'include' });
};

/**
 * Reads piece by piece. `arrayBuffer()` resolves with the received part when the connection breaks: half a file would
 * count as a whole one.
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
