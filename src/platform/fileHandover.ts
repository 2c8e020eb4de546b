import { copyToDownloads } from './downloads';
import { readForeignText } from './foreignText';
import { openBlob } from './pageFiles';
import type { HandedFile } from './types';

/**
 * Whether a tab shows the type, and without running scripts. The tab belongs to this page's origin: scripts of a foreign
 * document could read everything that the application stores. Other types the tab would save, under a random name.
 */
function canShow(type: string): boolean {
  if (/^(audio|video)\/[\w.+-]+$/.test(type)) return new Audio().canPlayType(type) !== '';
  if (type === 'application/pdf') return navigator.pdfViewerEnabled;
  return /^(text\/plain|image\/(bmp|gif|jpeg|png|webp))$/.test(type);
}

async function openForTab({ path, mimeType, charset }: HandedFile): Promise<Blob> {
  const file = await openBlob(path);
  if (mimeType !== 'text/plain') return new Blob([file], { type: mimeType });
  const text = readForeignText(new Uint8Array(await file.arrayBuffer()), charset);
  return new Blob([text], { type: 'text/plain;charset=utf-8' });
}

/** Opens a file in the device's application for its type. Rejects when there is none. */
export async function showFile(file: HandedFile): Promise<void> {
  if (!canShow(file.mimeType)) throw new Error(`Nothing here shows ${file.mimeType}`);
  const address = URL.createObjectURL(await openForTab(file));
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
