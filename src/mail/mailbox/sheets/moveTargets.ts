import { resolveMailboxType } from '@/mail/folders/folderModel';
import type { FolderType, MailboxRecord } from '@/mail/folders/types';

/** The height of all sheets that ask for a folder. */
export const MOVE_TO_FOLDER_SHEET_DETENTS = [0.51];
/** The header covers the sheet's content, which begins at the very top. */
export const MOVE_TO_FOLDER_SHEET_CONTENT_STYLE = { paddingTop: 0 };

export function getMoveToFolderSheetBackgroundColor(isDark: boolean, appBackground: string): string {
  return isDark ? appBackground : 'rgba(242, 242, 247, 0.9)';
}

const without = (
  folders: readonly MailboxRecord[],
  types: readonly FolderType[],
  excludedId: string | undefined,
) => folders.filter((folder) => folder.id !== excludedId && !types.includes(resolveMailboxType(folder)));

/** The folders to which messages of the current one can be moved. */
export const getMoveTargets = (folders: readonly MailboxRecord[], currentId: string | undefined) =>
  without(folders, ['drafts', 'sent'], currentId);

/** The folders that can take the mail of a folder before it is deleted. */
export const getDeletionTargets = (folders: readonly MailboxRecord[], deletedId: string | undefined) =>
  without(folders, ['trash', 'drafts', 'sent'], deletedId);
