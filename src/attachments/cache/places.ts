import { fileSystem } from '@/platform/fileSystem';
import { toStoredFileName } from '../fileNames';
import type { AttachmentRef } from '../types';

type AttachmentIds = Pick<AttachmentRef, 'mailboxId' | 'messageId' | 'attachmentId'>;
type MessageIds = Pick<AttachmentRef, 'mailboxId' | 'messageId'>;

export const getRootFolder = (): string => `${fileSystem.CachesDirectoryPath}/attachments`;

/** Decrypted files that came inside their message. They are deleted when the message closes. */
export const getSecureFolder = (): string => `${getRootFolder()}/secure`;

export const getMessageKeyPrefix = ({ mailboxId, messageId }: MessageIds): string =>
  `${mailboxId}/${messageId}/`;

export const getAttachmentKey = (ids: AttachmentIds): string =>
  getMessageKeyPrefix(ids) + String(ids.attachmentId);

/** The name of a folder for a key or the beginning of a key. */
export const toEntryName = (key: string): string => key.replace(/[^\w.-]/g, '_');

export const isSecure = (ref: AttachmentRef): boolean => Boolean(ref.content);

/** Each attachment has its own folder, so that its file keeps its name. */
export const getEntryFolder = (ref: AttachmentRef): string =>
  `${isSecure(ref) ? getSecureFolder() : getRootFolder()}/${toEntryName(getAttachmentKey(ref))}`;

export const getFilePath = (ref: AttachmentRef): string =>
  `${getEntryFolder(ref)}/${toStoredFileName(ref.fileName)}`;
