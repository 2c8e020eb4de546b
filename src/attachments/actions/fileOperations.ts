import { copyToDownloads } from '@/platform/downloads';
import { saveFileAs, shareFile, showFile } from '@/platform/fileHandover';
import { photoLibrary } from '@/platform/photoLibrary';
import type { HandedFile } from '@/platform/types';
import { getFileExtension, toStoredFileName } from '../fileNames';
import { getOwnType, withOwnEnding } from '../fileTypes';
import type { LocalAttachmentFile } from '../types';

const toHandedFile = async ({ path, fileName, mimeType }: LocalAttachmentFile): Promise<HandedFile> => ({
  path,
  name: toStoredFileName(withOwnEnding(fileName, mimeType)),
  mimeType: await getOwnType(fileName, mimeType),
  charset: /;\s*charset="?([^";\s]+)/i.exec(mimeType)?.[1],
});

/** Opens the file in one of the phone's viewers. Rejects if none can show it. */
export const openAttachmentPreview = async (file: LocalAttachmentFile): Promise<void> =>
  showFile(await toHandedFile(file));

/** Resolves also when the user closes the share sheet. */
export const shareAttachmentFile = async (file: LocalAttachmentFile): Promise<void> =>
  shareFile(await toHandedFile(file));

/** Returns false if the user chose no folder. */
export const saveAttachmentWithPicker = async (file: LocalAttachmentFile): Promise<boolean> =>
  saveFileAs(await toHandedFile(file));

/** Returns false if the user refuses the permission. */
export const saveAttachmentToDownloads = async (file: LocalAttachmentFile): Promise<boolean> =>
  copyToDownloads(await toHandedFile(file));

const VIDEO_EXTENSIONS = new Set(['m4v', 'mov', 'mp4']);

export async function saveAttachmentToPhotos({ path, fileName }: LocalAttachmentFile): Promise<void> {
  if (!photoLibrary) throw new Error('Photo library is not available');
  await photoLibrary.saveToPhotos(path, VIDEO_EXTENSIONS.has(getFileExtension(fileName)));
}

export async function copyImageToClipboard({ path }: LocalAttachmentFile): Promise<void> {
  if (!photoLibrary?.copyImageToPasteboard) throw new Error('Copying images is not available');
  await photoLibrary.copyImageToPasteboard(path);
}

/** This platform has neither. */
export const canSaveToPhotos = (_file: LocalAttachmentFile): boolean => false;
export const canCopyImage = (_file: LocalAttachmentFile): boolean => false;

export const isPhotoLibraryPermissionError = (error: unknown): boolean =>
  typeof error === 'object' && error !== null && 'code' in error && error.code === 'permission';
