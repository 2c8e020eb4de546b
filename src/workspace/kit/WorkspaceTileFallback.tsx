/*
 * Draws the icon of an administration section as a white outline on a coloured tile. The section's
 * name picks a path from `glyphs`, and `IconTile` paints the background behind it.
 */
import { StyleSheet } from 'react-native';
import type { WorkspaceSection } from '@/accounts/workspaceRoles';
import { Path } from '@/platform/svg';
import { Drawing } from '@/ui/icons';
import { IconTile, type TileGradient } from '@/ui/pages';

/**
 * Equal to the view box of the glyphs, so one unit of a path is one point on the screen. Another
 * size would scale the lines too.
 */
const TILE_SIZE = 26;

/**
 * Keyed by plain strings, so the compiler doesn't report a section that has no path here.
 */
const glyphs = new Map<string, string>([
  [
    'dashboard',
    'M6 12.25 13 6l7 6.25M7.75 10.7v7.3a1.75 1.75 0 0 0 1.75 1.75h7A1.75 1.75 0 0 0 18.25 18v-7.3M11 19.75V15.5a1 1 0 0 1 1-1h2a1 1 0 0 1 1 1v4.25',
  ],
  [
    'domain',
    'M6.25 13a6.75 6.75 0 1 0 13.5 0 6.75 6.75 0 1 0-13.5 0zM6.25 13h13.5M13 6.25a9.6 9.6 0 0 0 0 13.5 9.6 9.6 0 0 0 0-13.5z',
  ],
  ['users', 'M9.9 9.6a3.1 3.1 0 1 0 6.2 0 3.1 3.1 0 1 0-6.2 0zM6.75 19.5a6.4 6.4 0 0 1 12.5 0'],
  [
    'billing',
    'M7.75 7.75h10.5a2 2 0 0 1 2 2v6.5a2 2 0 0 1-2 2H7.75a2 2 0 0 1-2-2v-6.5a2 2 0 0 1 2-2zM5.75 11.25h14.5',
  ],
  [
    'security',
    'M9.25 11.25h7.5a2 2 0 0 1 2 2v4.5a2 2 0 0 1-2 2h-7.5a2 2 0 0 1-2-2v-4.5a2 2 0 0 1 2-2zM9.75 11.25V9.5a3.25 3.25 0 0 1 6.5 0v1.75',
  ],
]);

interface WorkspaceTileFallbackProps {
  section: WorkspaceSection;
  color?: string;
  /** Used instead of `color`. */
  gradient?: TileGradient;
}

/** The icon of a section of the administration area. */
export function WorkspaceTileFallback({ section, color, gradient }: WorkspaceTileFallbackProps) {
  // Undefined for a section without a path; the tile is then shown with its colour alone.
  const glyph = glyphs.get(section);
  return (
    <IconTile color={color} gradient={gradient} size={TILE_SIZE}>
      {glyph && (
        <Drawing
          width={TILE_SIZE}
          height={TILE_SIZE}
          viewBox="0 0 26 26"
          fill="none"
          style={StyleSheet.absoluteFill}
        >
          <Path d={glyph} stroke="#FFFFFF" strokeWidth={1.5} />
        </Drawing>
      )}
    </IconTile>
  );
}
