import { Buffer } from 'react-native-quick-crypto';

const toBase64 = (bytes: Uint8Array<ArrayBuffer>): string =>
  Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength).toString('base64');

/** The library encodes outside of JavaScript, which is fast for files of any size. */
export const encodeFile = async (bytes: Uint8Array<ArrayBuffer>): Promise<string> => toBase64(bytes);
