import { toFileUri, toPath } from './filePath';
import { deviceFiles } from './files';
import { phoneModule } from './phoneModule.native';

/** No letter takes more. What is larger stays where it is: its size is told, and the letter refuses it. */
const LARGEST_COPY = 25 * 1024 * 1024;
const PATIENCE_MS = 60_000;
const LAST_PATIENCE_MS = 5_000;

const getOwnFolder = () => `${deviceFiles.cachesPath}/picked`;
/** The second is where the library of the camera and the gallery copies to. */
const getFolders = () => [getOwnFolder(), `${deviceFiles.cachesPath}/ImagePicker`];

export interface LentFile {
  uri: string;
  /** What the other application calls it: a label, which may hold anything. */
  name: string;
  size: number;
}

let lastCopy = 0;

/** The copy has a name of its own: two files may be called the same, and a name from outside may be a path. */
async function take(address: string, patience: number): Promise<LentFile> {
  lastCopy += 1;
  const copy = `${getOwnFolder()}/${Date.now()}-${lastCopy}`;
  const { name, size } = await phoneModule.takeLentFile(address, copy, LARGEST_COPY, patience);
  return { name, size, uri: size > LARGEST_COPY ? address : toFileUri(copy) };
}

/**
 * Copies what other applications lend for the moment, one after the other. When one file never came, there is little time left
 * for the others: somebody is waiting for the letter.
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
  // One that is gone already has the wanted end.
  await Promise.allSettled(paths.map((path) => deviceFiles.remove(path)));
};

export async function releaseLentFiles(addresses: readonly string[]): Promise<void> {
  const folders = getFolders();
  const isCopy = (path: string) => folders.includes(path.slice(0, path.lastIndexOf('/')));
  await removeCopies(addresses.map(toPath).filter(isCopy));
}

/** Younger ones may be what the camera has taken just now, after the system had ended the application to make room for it. */
const LEFT_OVER_AFTER_MS = 60 * 60_000;
let isSwept = false;

/** Once: what is there later belongs to letters that are being written. */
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
