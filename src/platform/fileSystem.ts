import { type DeviceFile, deviceFiles, type FileEncoding } from './files';
import { type KeyValueStore, openKeyValueStore } from './keyValueStore';

export interface FileStat {
  name: string;
  path: string;
  /** In bytes. */
  size: number;
  /** When the file was last changed or last used, whichever is later. */
  mtime: Date;
  isFile: () => boolean;
  isDirectory: () => boolean;
}

let openedStore: KeyValueStore | undefined;
const getLastUses = () => (openedStore ??= openKeyValueStore('fs-access-times'));

const toFileStat = ({ type, modifiedAt, ...about }: DeviceFile): FileStat => ({
  ...about,
  mtime: new Date(Math.max(modifiedAt, getLastUses().getNumber(about.path) ?? 0)),
  isFile: () => type === 'file',
  isDirectory: () => type === 'directory',
});

/**
 * All access to the device's files, by absolute paths. Reading doesn't change a file's time, so this object notes when
 * a path was last used. Every failure rejects.
 */
export const fileSystem = {
  get CachesDirectoryPath() {
    return deviceFiles.cachesPath;
  },
  get DocumentDirectoryPath() {
    return deviceFiles.documentsPath;
  },
  get TemporaryDirectoryPath() {
    return deviceFiles.cachesPath;
  },
  /** The device's public Download folder, by its direct path. */
  get DownloadDirectoryPath() {
    return deviceFiles.downloadsPath;
  },

  exists: (path: string): Promise<boolean> => deviceFiles.exists(path),
  readFile: (path: string, encoding: FileEncoding): Promise<string> => deviceFiles.read(path, encoding),
  writeFile: (path: string, data: string, encoding: FileEncoding): Promise<void> =>
    deviceFiles.write(path, data, encoding),

  /** Creates the folder and missing folders above it. */
  mkdir: async (path: string): Promise<void> => {
    if (!(await deviceFiles.exists(path))) await deviceFiles.createFolder(path);
  },

  /** Deletes a file, or a folder with its content. */
  unlink: async (path: string): Promise<void> => {
    await deviceFiles.remove(path);
    const lastUses = getLastUses();
    for (const key of lastUses.getAllKeys()) {
      if (key === path || key.startsWith(`${path}/`)) lastUses.remove(key);
    }
  },

  /** The source may also be an address that a picker or another application handed over. */
  copyFile: (from: string, to: string): Promise<void> => deviceFiles.copy(from, to),
  moveFile: (from: string, to: string): Promise<void> => deviceFiles.move(from, to),
  stat: async (path: string): Promise<FileStat> => toFileStat(await deviceFiles.stat(path)),
  readDir: async (path: string): Promise<FileStat[]> => (await deviceFiles.list(path)).map(toFileStat),

  /** Notes when the path was last used. The file itself doesn't change. */
  touch: async (path: string, date: Date): Promise<void> => getLastUses().set(path, date.getTime()),

  /** Makes file managers and galleries show the file. */
  scanFile: (path: string): Promise<void> => deviceFiles.scan(path),
};
