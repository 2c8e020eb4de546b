import { toFileUri } from './filePath';
import { deviceFiles } from './files';

let lastCopy = 0;

/**
 * What another application lends for the moment is kept until the system clears the cache. The copy has a name of its own:
 * two files may be called the same, and a name from outside may be a path.
 */
export async function keepCopy(address: string): Promise<{ uri: string; size: number }> {
  lastCopy += 1;
  const folder = `${deviceFiles.cachesPath}/picked`;
  await deviceFiles.createFolder(folder).catch(() => undefined);
  const copy = `${folder}/${Date.now()}-${lastCopy}`;
  await deviceFiles.copy(address, copy);
  return { uri: toFileUri(copy), size: (await deviceFiles.stat(copy)).size };
}
