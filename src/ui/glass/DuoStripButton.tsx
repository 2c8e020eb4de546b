/*
 * Draws a round button for one symbol on top of `GlassControl`. The symbol's name, colour, size
 * and weight go out twice, as native properties and to the `SFSymbol` child, and must agree. Here
 * that child is only an empty space, so the label alone tells what the button does.
 */
import { type GestureResponderEvent, StyleSheet } from 'react-native';
import { useTheme } from '../theme';
import { GlassControl } from './GlassControl';
import { SFSymbol } from './SFSymbol';

interface DuoStripButtonProps {
  symbol: string;
  accessibilityLabel: string;
  onPress: (event: GestureResponderEvent) => void;
  /**
   * Replaces the frosted background with the hovered surface colour.
   */
  active?: boolean;
  iconColor?: string;
}

export function DuoStripButton({
  symbol,
  accessibilityLabel,
  onPress,
  active = false,
  iconColor,
}: DuoStripButtonProps) {
  const { colors } = useTheme();
  const color = iconColor ?? colors.textPrimary;
  return (
    <GlassControl
      accessibilityLabel={accessibilityLabel}
      cornerRadius={22}
      nativeFillColor={active ? colors.bgSurfaceHovered : ''}
      nativeIconColor={color}
      nativeIconPointSize={19}
      nativeSymbolName={symbol}
      nativeSymbolWeight="medium"
      onPress={onPress}
      padding={0}
      style={styles.button}
    >
      <SFSymbol name={symbol} color={color} pointSize={19} weight="medium" style={styles.symbol} />
    </GlassControl>
  );
}

/**
 * The button's `cornerRadius` of 22 is half of these 44 points, which makes it a circle. Change
 * them together.
 */
const styles = StyleSheet.create({
  button: { width: 44, height: 44 },
  symbol: { width: 24, height: 24 },
});
