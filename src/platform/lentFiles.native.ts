import { toFileUri, toPath } from './filePath';
import { deviceFiles } from './files';
import { phoneModule } from './phoneModule.native';

/** The most that fits into a letter. A larger file is not copied: its size is reported, and the letter refuses it. */
const LARGEST_COPY = 25 * 1024 * 1024;
const PATIENCE_MS = 60_000;
const LAST_PATIENCE_MS = 5_000;

const getOwnFolder = () => `${deviceFiles.cachesPath}/picked`;
/** The library of the camera and the gallery copies to the second folder. */
const getFolders = () => [getOwnFolder(), `${deviceFiles.cachesPath}/ImagePicker`];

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

const removeCopies = async (paths: readonly string[]) => {
  // Removing a file that no longer exists fails, and needs no care.
  await Promise.allSettled(paths.map((path) => deviceFiles.remove(path)));
};

export async function releaseLentFiles(addresses: readonly string[]): Promise<void> {
  const folders = getFolders();
  const isCopy = (path: string) => folders.includes(path.slice(0, path.lastIndexOf('/')));
  await removeCopies(addresses.map(toPath).filter(isCopy));
}

/** Younger files may be photos that the camera has just taken, while the system had ended this application. */
const LEFT_OVER_AFTER_MS = 60 * 60_000;
let isSwept = false;

/** Runs only once: later files belong to letters that are being written. */
export async function sweepLentFiles(needed: readonly string[]): Promise<void> {
  if (isSwept) return;
  isSwept = true;
  const kept = new Set(needed.map(toPath));
  const lists = await Promise.all(getFolders().map((folder) => deviceFiles.list(folder).catch(() => [])));
  const isLeftOver = ({ path, modifiedAt }: { path: string; modifiedAt: number }) =>
    !kept.has(path) && Date.now() - modifiedAt > LEFT_OVER_AFTER_MS;
  await removeCopies(
    lists
      .flat()
      .filter(isLeftOver)
      .map(({ path }) => path),
  );
}
