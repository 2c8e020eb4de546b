/*
 * Draws the icon that `getFolderIcon` picks for a folder's name, and hands every other prop on to
 * `Icon` unchanged.
 */
import type { ComponentProps } from 'react';
import { Icon } from '@/ui/icons';
import { getFolderIcon } from './folderIcons';

interface FolderIconProps extends Omit<ComponentProps<typeof Icon>, 'name'> {
  /** The folder's name. */
  folder: string | null | undefined;
}

export function FolderIcon({ folder, ...icon }: FolderIconProps) {
  return <Icon name={getFolderIcon(folder)} {...icon} />;
}
FolderIcon.displayName = 'FolderIcon';
