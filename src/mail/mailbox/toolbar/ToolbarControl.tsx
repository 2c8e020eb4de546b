/*
 * Provides the toolbar's round icon button and the icon colour that goes with the theme. The
 * colour hook stands apart so that buttons of another shape can use the same colour.
 */
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { GlassControl } from '@/ui/glass';
import { Glyph, type GlyphName } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { CONTROL_HEIGHT } from './toolbarGeometry';

export function useToolbarIconColor(): string {
  const { colors, isDark } = useTheme();
  return isDark ? colors.staticWhite : colors.iconPrimary;
}

interface ToolbarControlProps {
  icon: GlyphName;
  label: string;
  onPress: () => void;
  /**
   * Replaces the theme's icon colour; leaving it undefined keeps that colour.
   */
  color?: string;
  size?: number;
  /**
   * Applied after the circle's own style, so it can override the width and height.
   */
  style?: StyleProp<ViewStyle>;
}

/** A round button of the toolbar. */
export function ToolbarControl({ icon, label, onPress, color, size = 24, style }: ToolbarControlProps) {
  const iconColor = useToolbarIconColor();
  return (
    <GlassControl accessibilityLabel={label} padding={0} onPress={onPress} style={[styles.circle, style]}>
      <Glyph name={icon} size={size} color={color ?? iconColor} />
    </GlassControl>
  );
}

const styles = StyleSheet.create({ circle: { width: CONTROL_HEIGHT, height: CONTROL_HEIGHT } });
