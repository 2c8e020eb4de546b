import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Glyph } from './Glyph';
import { ICON_REGISTRY, type IconName } from './registry';

interface IconProps {
  name: IconName;
  /** Replaces the icon's own colour. */
  color?: string;
  size?: number;
  /** A numeric width or height in the style overrides `size`. */
  style?: StyleProp<ViewStyle>;
  /** Only for native symbols. The drawings ignore it. */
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
