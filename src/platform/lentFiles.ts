import { releaseCopies } from './lentCopies';

/**
 * Removes copies left over from earlier runs of the application. `needed` holds the addresses of the files in all
 * letters on the device, of every account: these stay.
 */
export { sweepLentFiles } from './lentCopies';

/**
 * The device keeps unencrypted copies of files that were picked for a letter or shared with it. Call this when the
 * letter no longer needs them: it is stored, sent or discarded. Other addresses in the list are ignored.
 */
export async function releaseLentFiles(addresses: readonly string[]): Promise<void> {
  for (const address of addresses) if (address.startsWith('blob:')) URL.revokeObjectURL(address);
  await releaseCopies(addresses);
}
