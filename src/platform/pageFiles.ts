/*
 * Turns paths into handles within the page's own folder, and reads or writes the files behind
 * them. A path is split into names, the folders are walked from the root, and the last name is
 * looked up in the folder reached.
 */
import { toPath } from './filePath';
import { findPageFolder, type PageFile, type PageFolder } from './pageFolder';

/** The folders from the root to the entry, and the entry's own name. */
export function splitPath(path: string): { folders: string[]; name: string } {
  // Empty parts are dropped: '/a//b.txt' gives the folders ['a'] and the name 'b.txt'.
  const names = path.split('/').filter(Boolean);
  return { folders: names.slice(0, -1), name: names.at(-1) ?? '' };
}

export async function openFolder(names: readonly string[], create = false): Promise<PageFolder> {
  let folder = await findPageFolder();
  // One after another, since each handle comes from the one before. Without `create`, a missing
  // folder rejects.
  for (const name of names) folder = await folder.getDirectoryHandle(name, { create });
  return folder;
}

export async function findEntry(path: string): Promise<PageFile | PageFolder> {
  const { folders, name } = splitPath(path);
  const parent = await openFolder(folders);
  return parent.getFileHandle(name).catch(() => parent.getDirectoryHandle(name));
}

export async function openBlob(source: string): Promise<File | Blob> {
  if (source.startsWith('data:')) return (await fetch(source)).blob();
  // A `blob:` address that can't be fetched gives null, and the source is then looked up as a
  // path.
  const held = source.startsWith('blob:') && (await fetch(source).catch(() => null));
  if (held) return held.blob();
  const { folders, name } = splitPath(toPath(source));
  return (await (await openFolder(folders)).getFileHandle(name)).getFile();
}

/** The file changes when the stream closes. An aborted stream changes nothing. */
export async function openForWriting(path: string): Promise<WritableStream<Uint8Array>> {
  const { folders, name } = splitPath(path);
  const file = await (await openFolder(folders, true)).getFileHandle(name, { create: true });
  return file.createWritable();
}

export async function writeStream(path: string, content: ReadableStream<Uint8Array>): Promise<void> {
  // `pipeTo` closes the file's stream at the end and aborts it when `content` fails, so half a
  // file never replaces the old one.
  await content.pipeTo(await openForWriting(path));
}
