import { openBlob } from './pageFiles';
import type { HandedFile } from './types';

function download(content: Blob, name: string): void {
  const url = URL.createObjectURL(content);
  const anchor = document.createElement('a');
  anchor.href = url;
  anchor.download = name;
  anchor.click();
  // The browser reads the content only after the click has returned.
  setTimeout(() => URL.revokeObjectURL(url), 60_000);
}

/** Writes a text into the device's public Downloads folder. Resolves to the name that the file got. */
export async function writeTextToDownloads(name: string, text: string): Promise<string> {
  download(new Blob([text], { type: 'text/plain;charset=utf-8' }), name);
  return name;
}

/** Copies a file into Downloads. False when the user refuses the permission. */
export async function copyToDownloads({ path, name, mimeType }: HandedFile): Promise<boolean> {
  // Without a type, the browser takes a file for a text and adds ".txt" to a name without an ending.
  download(new Blob([await openBlob(path)], { type: mimeType }), name);
  return true;
}

/** Whether the application can see a file of this name. A browser shows none, and renames a new file itself. */
export async function isInDownloads(_name: string): Promise<boolean> {
  return false;
}

/** Asks for the permission to write into Downloads. Most devices need none and answer true at once. */
export async function requestDirectWriteStoragePermission(): Promise<boolean> {
  return true;
}
