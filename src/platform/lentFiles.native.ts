import { toFileUri } from './filePath';
import { deviceFiles } from './files';
import { getOwnFolder, LARGEST_COPY } from './lentCopies';
import { phoneModule } from './phoneModule.native';

export { releaseCopies as releaseLentFiles, sweepLentFiles } from './lentCopies';

const PATIENCE_MS = 60_000;
const LAST_PATIENCE_MS = 5_000;

interface LentFile {
  uri: string;
  /** The other application's name for the file. It may hold any characters. */
  name: string;
  size: number;
}

let lastCopy = 0;

/** The copy gets a new name: two files may have the same one, and a name from outside may be a path. */
async function take(address: string, patience: number): Promise<LentFile> {
  lastCopy += 1;
  const copy = `${getOwnFolder()}/${Date.now()}-${lastCopy}`;
  const { name, size } = await phoneModule.takeLentFile(address, copy, LARGEST_COPY, patience);
  return { name, size, uri: size > LARGEST_COPY ? address : toFileUri(copy) };
}

/**
 * Copies files of other applications one after the other, since the address may soon stop working. After one file has
 * timed out, the others get less time: the user is waiting for the letter.
 */
export async function takeLentFiles(addresses: readonly string[]): Promise<PromiseSettledResult<LentFile>[]> {
  await deviceFiles.createFolder(getOwnFolder()).catch(() => undefined);
  const results: PromiseSettledResult<LentFile>[] = [];
  let patience = PATIENCE_MS;
  for (const address of addresses) {
    const begin = performance.now();
    const [result] = await Promise.allSettled([take(address, patience)]);
    if (result.status === 'rejected' && performance.now() - begin >= patience) patience = LAST_PATIENCE_MS;
    results.push(result);
  }
  return results;
}
