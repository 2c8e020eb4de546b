import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Glyph } from './Glyph';
import { ICON_REGISTRY, type IconName } from './registry';

interface IconProps {
  name: IconName;
  /** Wins over the icon's own tint. */
  color?: string;
  size?: number;
  /** A numeric width or height in it wins over `size`. */
  style?: StyleProp<ViewStyle>;
  /** What a native symbol view would take; the drawings have one look. */
  filled?: boolean;
  weight?: string;
  pointSize?: number;
  effect?: unknown;
  effectTrigger?: unknown;
}

export function Icon({ name, color, size = 24, style }: IconProps) {
  const { glyph, tint } = ICON_REGISTRY[name];
  const { width, height } = StyleSheet.flatten(style) ?? {};
  return (
    <Glyph
      name={glyph}
      width={typeof width === 'number' ? width : size}
      height={typeof height === 'number' ? height : size}
      color={color ?? tint}
      style={style}
    />
  );
}
