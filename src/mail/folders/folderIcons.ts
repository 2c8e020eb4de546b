import { type IconName, iconMenuFields, type MenuIconFields } from '@/ui/icons/registry';
import { resolveFolderType } from './folderModel';

/** By the folder's name; any name that no system folder bears gives the icon of the user's own folders. */
export function getFolderIcon(folder: string | null | undefined): IconName {
  return `folder-${resolveFolderType(folder)}`;
}

export function folderMenuFields(folder: string | null | undefined): MenuIconFields {
  return iconMenuFields(getFolderIcon(folder));
}
