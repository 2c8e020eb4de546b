import { openBlob } from './pageFiles';

/** An address at which views and other pages find the file. It holds the file in memory until it is released. */
export async function createFileAddress(path: string): Promise<string> {
  return URL.createObjectURL(await openBlob(path));
}

export const releaseFileAddress = (address: string): void => URL.revokeObjectURL(address);
