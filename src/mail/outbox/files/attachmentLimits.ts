/*
 * Decides which files of a batch may join a letter, by encryption, count, extension and total
 * size. Each file is judged against those already there plus those accepted before it, so the
 * order of the batch matters. The result holds the accepted files, the number of refused ones and
 * a single reason to show.
 */
import { getFileExtension } from '@/attachments/fileNames';
import type { ComposerAttachment } from '../types';
import { listAttached } from './textPictures';

export const ATTACHMENT_LIMITS = {
  /** Counts the files that the letter has already, but not the pictures of its text. */
  MAX_COUNT: 10,
  MAX_TOTAL_SIZE: 25 * 1024 * 1024,
  ALLOWED_EXTENSIONS: [
    ...['txt', 'rtf', 'doc', 'docx', 'xlsx', 'xls', 'ppt', 'pptx', 'pdf', 'csv', 'xml', 'json'],
    ...['jpeg', 'jpg', 'png', 'gif', 'bmp', 'svg', 'webp'],
    ...['mp3', 'ogg', 'flac', 'wav', 'mp4', 'mov', 'avi'],
    ...['zip', 'rar', '7z'],
  ],
} as const;

export const ATTACHMENT_ERRORS = {
  passwordEncryption:
    'Attachments are not supported with password encryption. Please switch to another encryption type or remove attachments.',
  tooMany: `You have exceeded the limit of ${ATTACHMENT_LIMITS.MAX_COUNT} attachments`,
  unsupported: 'Unsupported attachment file format',
  tooLarge: 'You exceeded the 25 MB attachment limit',
} as const;

/**
 * Typed as a set of plain strings, because `has` would otherwise accept only the listed literals.
 */
const ALLOWED_EXTENSIONS: ReadonlySet<string> = new Set(ATTACHMENT_LIMITS.ALLOWED_EXTENSIONS);

type File = Pick<ComposerAttachment, 'filename' | 'size' | 'contentDisposition'>;

/**
 * Adds up every file it gets, including pictures of the text, which the count leaves out. Exactly
 * 25 MB is still allowed.
 */
export const isTooLarge = (files: readonly File[]): boolean =>
  files.reduce((total, { size }) => total + size, 0) > ATTACHMENT_LIMITS.MAX_TOTAL_SIZE;

export interface AttachmentBatchResult<Added extends File = ComposerAttachment> {
  accepted: Added[];
  /** Why the first refused file was refused. */
  error?: string;
  rejectedCount: number;
}

/** Accepts the files that pass, even if others of the same batch are refused. */
export function validateAttachmentBatch<Added extends File>(
  newAttachments: readonly Added[],
  currentAttachments: readonly File[],
  { isPasswordEncrypted }: { isPasswordEncrypted: boolean },
): AttachmentBatchResult<Added> {
  // A copy that grows with each accepted file, so the caller's list stays as it was.
  const files: File[] = [...currentAttachments];
  // The order of the checks decides which reason is given when several apply: an eleventh file
  // that is also an .exe is reported as one too many.
  const judge = (file: File): string | undefined => {
    if (isPasswordEncrypted) return ATTACHMENT_ERRORS.passwordEncryption;
    // The file isn't in the list yet, so ten present files already leave no room.
    if (listAttached(files).length >= ATTACHMENT_LIMITS.MAX_COUNT) return ATTACHMENT_ERRORS.tooMany;
    if (!ALLOWED_EXTENSIONS.has(getFileExtension(file.filename))) return ATTACHMENT_ERRORS.unsupported;
    return isTooLarge([...files, file]) ? ATTACHMENT_ERRORS.tooLarge : undefined;
  };

  const result: AttachmentBatchResult<Added> = { accepted: [], rejectedCount: 0 };
  for (const attachment of newAttachments) {
    const error = judge(attachment);
    if (error) {
      // Keeps the first reason; later ones only raise the count.
      result.error ??= error;
      result.rejectedCount += 1;
    } else {
      result.accepted.push(attachment);
      // Refused files take no space: with 20 MB present, a file of 10 MB is refused, and one of 3
      // MB after it still fits.
      files.push(attachment);
    }
  }
  return result;
}
