/*
 * Draws a small coloured tile with a gradient and a line glyph on it, as decoration beside a
 * title. The name selects an SVG path from a map, and a name without a path leaves the tile empty.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { StyleSheet, View } from 'react-native';
import { Path } from '@/platform/svg';
import { SafeLinearGradient } from '@/ui/controls';
import { Drawing } from '@/ui/icons';
import { ICON_TILE_HIGHLIGHT_COLORS } from '../kit';
import type { DashboardGlyph } from './dashboardStyles';

/**
 * A circle of radius 4 around (12, 8) with an arc below it. Two names share this path, so a change
 * alters both.
 */
const PERSON = 'M8 8a4 4 0 1 0 8 0 4 4 0 1 0-8 0zM4.5 20a7.6 7.6 0 0 1 15 0';

/** Paths on a grid of 24 × 24. */
const GLYPHS = new Map<string, string>([
  [
    'domain',
    'M3 12a9 9 0 1 0 18 0 9 9 0 1 0-18 0zM3 12h18M12 3c2.6 2.5 3.9 5.5 3.9 9s-1.3 6.5-3.9 9c-2.6-2.5-3.9-5.5-3.9-9S9.4 5.5 12 3z',
  ],
  ['users', PERSON],
  ['account', PERSON],
  [
    'plan',
    'M5.5 5h13A2.5 2.5 0 0 1 21 7.500v9a2.5 2.5 0 0 1-2.5 2.500h-13A2.5 2.5 0 0 1 3 16.500v-9A2.5 2.5 0 0 1 5.5 5zM3 9.500h18',
  ],
  [
    'warning',
    'M10.3 4.3 2.7 17.500A2 2 0 0 0 4.4 20.500h15.200a2 2 0 0 0 1.7-3L13.7 4.300a2 2 0 0 0-3.4 0zM12 9.500v4M12 17h.01',
  ],
  ['refresh', 'M20 11a8 8 0 1 0-2.3 6.300M20.5 5v6h-6'],
]);

interface DashboardIconTileProps {
  name: DashboardGlyph;
  color: string;
  glyphColor?: string;
  style?: StyleProp<ViewStyle>;
}

export function DashboardIconTile({ name, color, glyphColor = '#FFFFFF', style }: DashboardIconTileProps) {
  const glyph = GLYPHS.get(name);
  // The tile and what it contains are hidden from screen readers, as it carries no text of its
  // own. The gradient comes before the drawing so that the glyph lies on top of it. The grid of 24
  // is drawn at 20, so a stroke of 2 appears about 1.7 wide.
  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      style={[styles.tile, { backgroundColor: color }, style]}
    >
      <SafeLinearGradient colors={ICON_TILE_HIGHLIGHT_COLORS} style={StyleSheet.absoluteFill} />
      {glyph && (
        <Drawing width={20} height={20} viewBox="0 0 24 24" fill="none" stroke={glyphColor} strokeWidth={2}>
          <Path d={glyph} strokeLinecap="round" strokeLinejoin="round" />
        </Drawing>
      )}
    </View>
  );
}

/**
 * The gradient fills the whole square, and the clipping keeps it inside the rounded corners.
 */
const styles = StyleSheet.create({
  tile: {
    width: 38,
    height: 38,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
});
