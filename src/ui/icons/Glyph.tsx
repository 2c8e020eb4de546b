import { useId } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { Defs, LinearGradient, Path, Stop } from '@/platform/svg';
import { useTheme } from '../theme';
import { Drawing } from './Drawing';
import { GLYPHS, type GlyphName } from './drawings';

/** The line width of all drawings, on a grid of 24. */
export const PEN_WIDTH = 1.75;

interface GlyphProps {
  name: GlyphName;
  size?: number;
  width?: number;
  height?: number;
  /** By default the theme's icon colour. */
  color?: string;
  style?: StyleProp<ViewStyle>;
  /** The second colour of a gradient from the upper left to the lower right. */
  secondaryColor?: string;
}

/** Draws one of the application's icons by name. It has no label: that belongs to the control around it. */
export function Glyph({
  name,
  size = 24,
  width = size,
  height = size,
  color,
  secondaryColor,
  style,
}: GlyphProps) {
  const { colors } = useTheme();
  const gradient = useId();
  const first = color ?? colors.iconPrimary;
  const ink = secondaryColor ? `url(#${gradient})` : first;
  const { line, solid } = GLYPHS[name];
  return (
    <Drawing
      width={width}
      height={height}
      viewBox="0 0 24 24"
      fill="none"
      stroke={ink}
      strokeWidth={PEN_WIDTH}
      style={style}
    >
      {secondaryColor && (
        <Defs>
          <LinearGradient id={gradient} gradientUnits="userSpaceOnUse" x1={4} y1={4} x2={20} y2={20}>
            <Stop offset={0} stopColor={first} />
            <Stop offset={1} stopColor={secondaryColor} />
          </LinearGradient>
        </Defs>
      )}
      {line !== undefined && <Path d={line} />}
      {solid !== undefined && <Path d={solid} fill={ink} />}
    </Drawing>
  );
}
