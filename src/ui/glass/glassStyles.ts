/*
 * Holds the colours, borders and shadow of the glass surfaces. The two functions choose by a flag
 * and not by the theme, so that `GlassControl` can force a colour scheme on a single control.
 */
import { StyleSheet, type ViewStyle } from 'react-native';

export const GLASS_FROST_LIGHT = 'rgba(255,255,255,0.92)';
export const GLASS_FROST_DARK = 'rgba(44,44,46,0.92)';
export const GLASS_BORDER_LIGHT = 'rgba(0,0,0,0.08)';
export const GLASS_BORDER_DARK = 'rgba(255,255,255,0.08)';

export const GLASS_SHADOW = {
  shadowColor: '#000',
  shadowOffset: { width: 0, height: 8 },
  shadowOpacity: 0.12,
  shadowRadius: 20,
  elevation: 2,
} as const satisfies ViewStyle;

/** The blur behind all bars of glass. */
export const EDGE_BLUR_INTENSITY = 0.72;
export const EDGE_BLUR_START_OFFSET = 0.24;

export const DEFAULT_ACCESSIBILITY_ROLE = 'button';

export function glassFrost(isDark: boolean): string {
  return isDark ? GLASS_FROST_DARK : GLASS_FROST_LIGHT;
}

/**
 * `GlassControl` spreads these into its own styles, so they must remain objects with readable
 * properties.
 */
const borderStyles = StyleSheet.create({
  light: { borderWidth: StyleSheet.hairlineWidth, borderColor: GLASS_BORDER_LIGHT },
  dark: { borderWidth: StyleSheet.hairlineWidth, borderColor: GLASS_BORDER_DARK },
});

export function glassBorder(isDark: boolean): ViewStyle {
  return isDark ? borderStyles.dark : borderStyles.light;
}
