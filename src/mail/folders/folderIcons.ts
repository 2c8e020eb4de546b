import { type IconName, iconMenuFields, type MenuIconFields } from '@/ui/icons/registry';
import { resolveFolderType } from './folderModel';

/** The icon for a folder's name. All names that no system folder has get the icon of the user's own folders. */
export function getFolderIcon(folder: string | null | undefined): IconName {
  return `folder-${resolveFolderType(folder)}`;
}

export function folderMenuFields(folder: string | null | undefined): MenuIconFields {
  return iconMenuFields(getFolderIcon(folder));
}
