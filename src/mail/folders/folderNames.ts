import { isFolderOfService, normalizeFolderName } from './folderModel';
import type { MailboxRecord } from './types';

export const MAX_FOLDER_NAME_LENGTH = 16;

export const FOLDER_NAME_ERRORS = {
  empty: 'Folder name cannot be empty',
  duplicate: 'This folder already exists',
  tooLong: `Folder name cannot exceed ${MAX_FOLDER_NAME_LENGTH} characters`,
} as const;

export const MAILBOX_NOT_EMPTY_CODE = 'MailboxNotEmpty';

/** The text to show under the field, or null for a name that can be used. */
export function validateFolderName({
  excludeMailboxId,
  folderName,
  mailboxes,
}: {
  /** The folder that is being renamed: its own name is free. */
  excludeMailboxId?: string;
  folderName: string;
  mailboxes: readonly MailboxRecord[];
}): string | null {
  if (!folderName.trim()) return FOLDER_NAME_ERRORS.empty;
  if (folderName.length > MAX_FOLDER_NAME_LENGTH) return FOLDER_NAME_ERRORS.tooLong;
  const nameKey = normalizeFolderName(folderName);
  const isTaken = mailboxes.some(
    (mailbox) =>
      mailbox.id !== excludeMailboxId &&
      // The service's "Sent Mail" is shown as "Sent", so that both names are taken.
      (normalizeFolderName(mailbox.name) === nameKey || isFolderOfService(mailbox, nameKey)),
  );
  return isTaken ? FOLDER_NAME_ERRORS.duplicate : null;
}

function readErrorData(error: unknown): { message?: unknown; code?: unknown } {
  const data = (error as { data?: unknown } | null | undefined)?.data;
  return typeof data === 'object' && data !== null ? data : {};
}

export function isDuplicateFolderApiError(error: unknown): boolean {
  const { message } = readErrorData(error);
  return typeof message === 'string' && (message.includes('already exists') || message.includes('duplicate'));
}

export function isMailboxNotEmptyApiError(error: unknown): boolean {
  return readErrorData(error).code === MAILBOX_NOT_EMPTY_CODE;
}
