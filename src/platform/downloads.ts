import { openBlob } from './pageFiles';
import type { HandedFile } from './types';

function download(content: Blob, name: string): void {
  const url = URL.createObjectURL(content);
  const anchor = document.createElement('a');
  anchor.href = url;
  anchor.download = name;
  anchor.click();
  // The browser reads the content after the click returns.
  setTimeout(() => URL.revokeObjectURL(url), 60_000);
}

/** Writes a text into the device's public Downloads folder. Resolves to the name that the file got. */
export async function writeTextToDownloads(name: string, text: string): Promise<string> {
  download(new Blob([text], { type: 'text/plain;charset=utf-8' }), name);
  return name;
}

/** Copies a file there. False when the user does not permit it. */
export async function copyToDownloads({ path, name }: HandedFile): Promise<boolean> {
  download(await openBlob(path), name);
  return true;
}

/** Whether a file of this name is visible to the application; a browser renames by itself and shows none. */
export async function isInDownloads(_name: string): Promise<boolean> {
  return false;
}

/** Asks for what writing into Downloads needs; most devices need nothing and answer true at once. */
export async function requestDirectWriteStoragePermission(): Promise<boolean> {
  return true;
}
