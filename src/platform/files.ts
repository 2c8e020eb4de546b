import { encodeFile } from './base64';
import { toPath } from './filePath';
import { findEntry, openBlob, openFolder, splitPath, writeStream } from './pageFiles';
import type { PageFile, PageFolder } from './pageFolder';

export type FileEncoding = 'utf8' | 'base64';

/** A file or folder as the device reports it. */
export interface DeviceFile {
  name: string;
  path: string;
  /** In bytes. */
  size: number;
  /** In milliseconds since 1970; 0 when the device doesn't know it. */
  modifiedAt: number;
  type: 'file' | 'directory';
}

/**
 * Files by their absolute path. A source may also be an address from a picker or another application: "content:" on the
 * phone, "blob:" and "data:" in the browser, "file:" on both. Every failure rejects.
 */
interface DeviceFiles {
  readonly cachesPath: string;
  readonly documentsPath: string;
  /** The public Download folder. In a browser this is a hidden folder that the user can't see. */
  readonly downloadsPath: string;
  exists: (path: string) => Promise<boolean>;
  read: (source: string, encoding: FileEncoding) => Promise<string>;
  /** Creates or replaces the file. Creates missing folders above it. */
  write: (path: string, data: string, encoding: FileEncoding) => Promise<void>;
  /** Creates the folder and missing folders above it. */
  createFolder: (path: string) => Promise<void>;
  /** Removes a file, or a folder with its content. */
  remove: (path: string) => Promise<void>;
  copy: (source: string, to: string) => Promise<void>;
  /** Replaces what lies at the target. */
  move: (from: string, to: string) => Promise<void>;
  stat: (source: string) => Promise<DeviceFile>;
  list: (folder: string) => Promise<DeviceFile[]>;
  /** Makes file managers and galleries show the file. */
  scan: (path: string) => Promise<void>;
}

function fromBase64(text: string): Uint8Array<ArrayBuffer> {
  const characters = atob(text);
  const bytes = new Uint8Array(characters.length);
  for (let index = 0; index < bytes.length; index += 1) bytes[index] = characters.charCodeAt(index);
  return bytes;
}

async function describe(path: string, entry: PageFile | PageFolder): Promise<DeviceFile> {
  const about = { name: entry.name, path };
  if (entry.kind === 'directory') return { ...about, size: 0, modifiedAt: 0, type: 'directory' };
  const { size, lastModified } = await entry.getFile();
  return { ...about, size, modifiedAt: lastModified, type: 'file' };
}

export const deviceFiles: DeviceFiles = {
  cachesPath: '/caches',
  documentsPath: '/documents',
  downloadsPath: '/downloads',
  exists: (path) =>
    findEntry(toPath(path)).then(
      () => true,
      () => false,
    ),
  read: async (source, encoding) => {
    const blob = await openBlob(source);
    return encoding === 'utf8' ? blob.text() : encodeFile(new Uint8Array(await blob.arrayBuffer()));
  },
  write: async (path, data, encoding) => {
    const content = new Blob([encoding === 'utf8' ? data : fromBase64(data)]);
    await writeStream(toPath(path), content.stream());
  },
  createFolder: async (path) => {
    const { folders, name } = splitPath(path);
    await openFolder([...folders, name], true);
  },
  remove: async (path) => {
    const { folders, name } = splitPath(toPath(path));
    await (await openFolder(folders)).removeEntry(name, { recursive: true });
  },
  copy: async (source, to) => writeStream(to, (await openBlob(source)).stream()),
  move: async (from, to) => {
    await writeStream(to, (await openBlob(from)).stream());
    await deviceFiles.remove(from);
  },
  stat: async (source) => {
    if (/^(blob|data):/.test(source)) {
      const { size } = await openBlob(source);
      return { name: '', path: source, size, modifiedAt: 0, type: 'file' };
    }
    const path = toPath(source);
    return describe(path, await findEntry(path));
  },
  list: async (path) => {
    const { folders, name } = splitPath(path);
    const entries: Promise<DeviceFile>[] = [];
    for await (const entry of (await openFolder([...folders, name])).values()) {
      entries.push(describe(`${path}/${entry.name}`, entry));
    }
    return Promise.all(entries);
  },
  scan: async () => {},
};
