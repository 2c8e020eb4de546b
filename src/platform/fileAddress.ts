import { openBlob } from './pageFiles';

/**
 * An address under which views and other pages can load the file. The file stays in memory until the address is
 * released.
 */
export async function createFileAddress(path: string): Promise<string> {
  return URL.createObjectURL(await openBlob(path));
}

export const releaseFileAddress = (address: string): void => URL.revokeObjectURL(address);
