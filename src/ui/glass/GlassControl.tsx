import type { ReactNode, Ref } from 'react';
import {
  type AccessibilityRole,
  type ColorValue,
  type GestureResponderEvent,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { useTheme } from '../theme';
import { DEFAULT_ACCESSIBILITY_ROLE, GLASS_SHADOW, glassBorder, glassFrost } from './glassStyles';
import { addTouchPosition } from './touchPosition';

/** Describes the content, for platforms that draw such controls themselves. Here the children are drawn. */
interface NativeContent {
  nativeSymbolName?: string;
  nativeSymbolWeight?: string;
  nativeIconColor?: ColorValue;
  nativeIconPointSize?: number;
  nativeTitle?: string;
  nativeTextColor?: ColorValue;
  nativeFontSize?: number;
  nativeFontWeight?: string;
  nativeHorizontalPadding?: number;
  nativeContentSpacing?: number;
}

interface GlassControlProps extends NativeContent {
  ref?: Ref<View>;
  children?: ReactNode;
  /** The event has the position inside the control. */
  onPress?: (event: GestureResponderEvent) => void;
  cornerRadius?: number;
  padding?: number;
  style?: StyleProp<ViewStyle>;
  contentStyle?: StyleProp<ViewStyle>;
  /** Replaces the frosted background in the light and in the dark theme. */
  nativeFillColor?: string;
  /** Whether the control changes its look when touched. It can be pressed in any case. */
  isInteractive?: boolean;
  disabled?: boolean;
  accessibilityLabel?: string;
  accessibilityRole?: AccessibilityRole;
  /** For a control that shows and hides other content. */
  'aria-expanded'?: boolean;
  hitSlop?: PressableProps['hitSlop'];
  forceColorScheme?: 'light' | 'dark';
  testID?: string;
}

/** A radius that makes the ends round at any height. */
const CAPSULE = 296;

/**
 * A floating control that looks like frosted glass. Without `isInteractive` and `onPress` it is a plain surface that
 * lets touches through.
 */
export function GlassControl({
  ref,
  children,
  onPress,
  cornerRadius = CAPSULE,
  padding = 12,
  style,
  contentStyle,
  nativeFillColor = '',
  isInteractive = true,
  disabled = false,
  accessibilityLabel,
  accessibilityRole = DEFAULT_ACCESSIBILITY_ROLE,
  'aria-expanded': isExpanded,
  hitSlop,
  forceColorScheme,
  testID,
}: GlassControlProps) {
  const theme = useTheme();
  const isDark = forceColorScheme ? forceColorScheme === 'dark' : theme.isDark;
  const look = [
    isDark ? styles.dark : styles.light,
    paddings[padding] ?? { padding },
    cornerRadius !== CAPSULE && { borderRadius: cornerRadius },
    nativeFillColor !== '' && { backgroundColor: nativeFillColor },
    contentStyle,
    style,
  ];

  if (!isInteractive && !onPress) {
    return (
      <View ref={ref} accessibilityLabel={accessibilityLabel} style={look} testID={testID}>
        {children}
      </View>
    );
  }
  return (
    <Pressable
      ref={ref}
      accessibilityLabel={accessibilityLabel}
      accessibilityRole={accessibilityRole}
      aria-expanded={isExpanded}
      disabled={disabled}
      hitSlop={hitSlop}
      onPress={(event) => {
        addTouchPosition(event);
        onPress?.(event);
      }}
      style={({ pressed }) => [look, pressed && isInteractive && styles.pressed]}
      testID={testID}
    >
      {children}
    </Pressable>
  );
}

const surface = {
  ...GLASS_SHADOW,
  alignItems: 'center',
  justifyContent: 'center',
  borderRadius: CAPSULE,
  outlineOffset: 2,
} as const;

const styles = StyleSheet.create({
  light: { ...surface, ...glassBorder(false), backgroundColor: glassFrost(false) },
  dark: { ...surface, ...glassBorder(true), backgroundColor: glassFrost(true) },
  pressed: { opacity: 0.85 },
});

/**
 * The common paddings, as a style sheet. In a browser an inline padding would override the paddings that `style` sets
 * for single sides.
 */
const paddings: Partial<Record<number, ViewStyle>> = StyleSheet.create({
  0: { padding: 0 },
  12: { padding: 12 },
});
