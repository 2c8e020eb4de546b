import { copyToDownloads } from './downloads';
import { openBlob } from './pageFiles';
import type { HandedFile } from './types';

/**
 * Types that a tab shows without running scripts. The tab belongs to this page's origin: scripts of a foreign document
 * could read everything that the application stores.
 */
const HARMLESS_TYPES =
  /^(application\/pdf|text\/plain|image\/(bmp|gif|jpeg|png|webp)|(audio|video)\/[\w.+-]+)$/;

/** Opens a file in the device's application for its type. Rejects when there is none. */
export async function showFile({ path, mimeType }: HandedFile): Promise<void> {
  if (!HARMLESS_TYPES.test(mimeType)) throw new Error(`Nothing here shows ${mimeType}`);
  const type = mimeType === 'text/plain' ? 'text/plain;charset=utf-8' : mimeType;
  const address = URL.createObjectURL(new Blob([await openBlob(path)], { type }));
  if (window.open(address, '_blank')) return;
  URL.revokeObjectURL(address);
  throw new Error('The browser opens no further tab');
}

/** Opens the system's share sheet. Settles when the user has chosen an application, or closed the sheet. */
export async function shareFile(file: HandedFile): Promise<void> {
  const shared = { files: [new File([await openBlob(file.path)], file.name, { type: file.mimeType })] };
  if (!navigator.canShare?.(shared)) {
    await copyToDownloads(file);
    return;
  }
  await navigator.share(shared).catch((failure: Error) => {
    if (failure.name !== 'AbortError') throw failure;
  });
}

/** Saves a copy where the user chooses. False when the user cancels. */
export const saveFileAs = (file: HandedFile): Promise<boolean> => copyToDownloads(file);
