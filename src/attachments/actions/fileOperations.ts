import { copyToDownloads } from '@/platform/downloads';
import { saveFileAs, shareFile, showFile } from '@/platform/fileHandover';
import { photoLibrary } from '@/platform/photoLibrary';
import type { HandedFile } from '@/platform/types';
import { getFileExtension, toStoredFileName } from '../fileNames';
import { normalizeMimeType } from '../fileTypes';
import type { LocalAttachmentFile } from '../types';

const toHandedFile = ({ path, fileName, mimeType }: LocalAttachmentFile): HandedFile => ({
  path,
  name: toStoredFileName(fileName),
  mimeType: normalizeMimeType(mimeType),
});

/** Opens the file in one of the phone's viewers. Rejects if none can show it. */
export const openAttachmentPreview = (file: LocalAttachmentFile): Promise<void> =>
  showFile(toHandedFile(file));

/** Resolves also when the user closes the share sheet. */
export const shareAttachmentFile = (file: LocalAttachmentFile): Promise<void> =>
  shareFile(toHandedFile(file));

/** Returns false if the user chose no folder. */
export const saveAttachmentWithPicker = (file: LocalAttachmentFile): Promise<boolean> =>
  saveFileAs(toHandedFile(file));

/** Returns false if the user refuses the permission. */
export const saveAttachmentToDownloads = (file: LocalAttachmentFile): Promise<boolean> =>
  copyToDownloads(toHandedFile(file));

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
