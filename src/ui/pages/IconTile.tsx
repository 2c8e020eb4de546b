import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeLinearGradient } from '../controls';
import { Glyph, type GlyphName } from '../icons';

/** A light reflection over every tile, from top to bottom. */
export const ICON_TILE_HIGHLIGHT_COLORS = ['rgba(255, 255, 255, 0.25)', 'rgba(255, 255, 255, 0)'] as const;

export interface TileGradient {
  colors: readonly string[];
  locations?: readonly number[];
}

interface IconTileProps {
  color?: string;
  /** A gradient from the upper right to the lower left. It overrides the colour. */
  gradient?: TileGradient;
  glyph?: GlyphName;
  glyphSize?: number;
  size?: number;
  /** Shown instead of a glyph. */
  children?: ReactNode;
}

const TOP_RIGHT = { x: 1, y: 0 };
const BOTTOM_LEFT = { x: 0, y: 1 };

/** The coloured tile with a white icon at the beginning of a row. */
export function IconTile({
  color,
  gradient,
  glyph,
  size = 26,
  glyphSize = size * 0.66,
  children,
}: IconTileProps) {
  return (
    <View
      style={[styles.tile, { backgroundColor: color, width: size, height: size, borderRadius: size / 4.3 }]}
    >
      {gradient && (
        <SafeLinearGradient
          {...gradient}
          start={TOP_RIGHT}
          end={BOTTOM_LEFT}
          style={StyleSheet.absoluteFill}
        />
      )}
      <SafeLinearGradient colors={ICON_TILE_HIGHLIGHT_COLORS} style={StyleSheet.absoluteFill} />
      {glyph && <Glyph name={glyph} color="#FFFFFF" size={glyphSize} />}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
});
