import { bufferToString } from 'react-native-quick-crypto';
import type {
  httpFetch as fetchInPage,
  getPromisedLength as getLengthInPage,
  readText as readInPage,
} from './http';

/** The phone ignores the option `cache: 'no-store'`, so the header says it. */
export const httpFetch: typeof fetchInPage = (input, init) => {
  const headers = new Headers(init?.headers);
  headers.set('cache-control', 'no-store');
  return fetch(input, { ...init, headers, credentials: 'include' });
};

/**
 * If the connection breaks before the first piece is read, the phone takes what has arrived for the whole answer. It
 * removes this header from a compressed answer, whose length it doesn't tell.
 */
export const getPromisedLength: typeof getLengthInPage = (head) =>
  Number(head.headers.get('content-length')) || 0;

/** In JavaScript, a megabyte would take a tenth of a second. */
export const readText: typeof readInPage = ({ buffer, byteOffset, length }) =>
  bufferToString(buffer, 'utf8', byteOffset, byteOffset + length);
