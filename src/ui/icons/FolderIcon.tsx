import { resolveFolderType } from '@/mail/folders/folderModel';
import { Glyph } from './Glyph';
import { FOLDER_GLYPHS } from './registry';

interface FolderIconProps {
  /** The folder's name; any name that no system folder bears draws the user's own folder. */
  folder: string | null | undefined;
  color?: string;
  size?: number;
  /** What a native symbol view would take; the drawings have one look. */
  filled?: boolean;
  weight?: string;
  pointSize?: number;
}

export function FolderIcon({ folder, color, size = 24 }: FolderIconProps) {
  return <Glyph name={FOLDER_GLYPHS[resolveFolderType(folder)]} color={color} size={size} />;
}
FolderIcon.displayName = 'FolderIcon';
