import { Buffer } from 'react-native-quick-crypto';

export const toBase64 = (bytes: Uint8Array<ArrayBuffer>): string =>
  Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength).toString('base64');

/** Encoded outside of JavaScript, a file of any size takes no time to speak of. */
export const encodeFile = async (bytes: Uint8Array<ArrayBuffer>): Promise<string> => toBase64(bytes);
