import { toPath } from './filePath';
import { deviceFiles } from './files';

/** The copies that the device keeps of files for letters. */

/** The most that fits into a letter. A larger file is not copied: its size is reported, and the letter refuses it. */
export const LARGEST_COPY = 25 * 1024 * 1024;

export const getOwnFolder = (): string => `${deviceFiles.cachesPath}/picked`;
/** The phone's library for the camera and the gallery copies to the second folder. */
const getFolders = () => [getOwnFolder(), `${deviceFiles.cachesPath}/ImagePicker`];

const removeCopies = async (paths: readonly string[]) => {
  // Removing a file that no longer exists fails, and needs no care.
  await Promise.allSettled(paths.map((path) => deviceFiles.remove(path)));
};

export async function releaseCopies(addresses: readonly string[]): Promise<void> {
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
