/**
 * The device keeps a copy of what was picked for a letter or shared with it, which anybody reads who gets at the device's files.
 * To be told when the letter doesn't need them any more: it is stored or sent, or was thrown away. Other addresses may stand
 * among them, and mean nothing.
 */
export async function releaseLentFiles(addresses: readonly string[]): Promise<void> {
  for (const address of addresses) if (address.startsWith('blob:')) URL.revokeObjectURL(address);
}

/**
 * Removes the copies that were left over when the application ended. Those that a letter on the device still needs stay: to be
 * called with the addresses of all of them, whatever account they belong to.
 */
export async function sweepLentFiles(_needed: readonly string[]): Promise<void> {}
