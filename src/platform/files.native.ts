/*
 * Implements the same file operations as the browser's version, on top of the phone library's fs.
 * Addresses pass through toPath where a caller may hand one over, and the library's records are
 * reshaped by describe.
 */
import BlobUtil from 'react-native-blob-util';
import { toPath } from './filePath';
import type { DeviceFile, deviceFiles as pageFiles } from './files';

const { fs } = BlobUtil;

type Record = Awaited<ReturnType<typeof fs.stat>>;

/**
 * The name comes from the path, not from the record. A size or time that isn't a number becomes 0.
 */
const describe = (record: Record, path: string): DeviceFile => ({
  name: path.slice(path.lastIndexOf('/') + 1),
  path,
  size: Number(record.size) || 0,
  modifiedAt: Number(record.lastModified) || 0,
  type: record.type === 'directory' ? 'directory' : 'file',
});

/** The library doesn't decode `file:` addresses: it would look for "My%20letter.pdf". So it gets paths. */
export const deviceFiles: typeof pageFiles = {
  get cachesPath() {
    return fs.dirs.CacheDir;
  },
  get documentsPath() {
    return fs.dirs.DocumentDir;
  },
  get downloadsPath() {
    return fs.dirs.LegacyDownloadDir;
  },
  exists: (path) => fs.exists(toPath(path)),
  read: (source, encoding) => fs.readFile(toPath(source), encoding),
  write: async (path, data, encoding) => {
    await fs.writeFile(toPath(path), data, encoding);
  },
  createFolder: async (path) => {
    await fs.mkdir(path);
  },
  remove: (path) => fs.unlink(toPath(path)),
  copy: async (source, to) => {
    await fs.cp(toPath(source), to);
  },
  move: async (from, to) => {
    await fs.mv(toPath(from), to);
  },
  stat: async (source) => {
    const path = toPath(source);
    return describe(await fs.stat(path), path);
  },
  list: async (folder) => {
    const records = await fs.lstat(folder);
    // Records carry only a file name, so the full path is put together here.
    return records.map((record) => describe(record, `${folder}/${record.filename}`));
  },
  scan: async (path) => {
    await fs.scanFile([{ path }]);
  },
};
