import type { FolderType, MailboxRecord } from '@/mail/folders/types';
import { resolveMailboxType } from '../../folders/folderModel';

/** Of every sheet that asks for a folder. */
export const MOVE_TO_FOLDER_SHEET_DETENTS = [0.51];
/** The header lies over the content, at the very edge. */
export const MOVE_TO_FOLDER_SHEET_CONTENT_STYLE = { paddingTop: 0 };

export function getMoveToFolderSheetBackgroundColor(isDark: boolean, appBackground: string): string {
  return isDark ? appBackground : 'rgba(242, 242, 247, 0.9)';
}

const without = (
  folders: readonly MailboxRecord[],
  types: readonly FolderType[],
  excludedId: string | undefined,
) => folders.filter((folder) => folder.id !== excludedId && !types.includes(resolveMailboxType(folder)));

/** Where messages of a folder can be moved to. */
export const getMoveTargets = (folders: readonly MailboxRecord[], currentId: string | undefined) =>
  without(folders, ['drafts', 'sent'], currentId);

/** Where the mail of a folder can go that is about to be deleted. */
export const getDeletionTargets = (folders: readonly MailboxRecord[], deletedId: string | undefined) =>
  without(folders, ['trash', 'drafts', 'sent'], deletedId);
