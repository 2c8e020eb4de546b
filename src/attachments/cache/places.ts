import { toStoredFileName } from '@/attachments/fileNames';
import type { AttachmentRef } from '@/attachments/types';
import { fileSystem } from '@/platform/fileSystem';

type AttachmentIds = Pick<AttachmentRef, 'mailboxId' | 'messageId' | 'attachmentId'>;
type MessageIds = Pick<AttachmentRef, 'mailboxId' | 'messageId'>;

export const getRootFolder = (): string => `${fileSystem.CachesDirectoryPath}/attachments`;

/** Files that came with their message, decrypted. They stay no longer than the message is open. */
export const getSecureFolder = (): string => `${getRootFolder()}/secure`;

export const getMessageKeyPrefix = ({ mailboxId, messageId }: MessageIds): string =>
  `${mailboxId}/${messageId}/`;

export const getAttachmentKey = (ids: AttachmentIds): string =>
  getMessageKeyPrefix(ids) + String(ids.attachmentId);

/** What a key, or the beginning of one, is called as a folder. */
export const toEntryName = (key: string): string => key.replace(/[^\w.-]/g, '_');

export const isSecure = (ref: AttachmentRef): boolean => Boolean(ref.content);

/** Every attachment has a folder of its own, so that its file can keep its name. */
export const getEntryFolder = (ref: AttachmentRef): string =>
  `${isSecure(ref) ? getSecureFolder() : getRootFolder()}/${toEntryName(getAttachmentKey(ref))}`;

export const getFilePath = (ref: AttachmentRef): string =>
  `${getEntryFolder(ref)}/${toStoredFileName(ref.fileName)}`;
