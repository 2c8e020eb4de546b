/*
 * Draws a button that consists of an icon alone, so `label` is what a screen reader has to go by.
 * The `ref` is passed on to the touchable, which gives the caller access to it.
 */
import type { Ref } from 'react';
import { StyleSheet, type View } from 'react-native';
import { Touchable } from '@/ui/controls';
import { Glyph, type GlyphName } from '@/ui/icons';
import { useTheme } from '@/ui/theme';

interface HeaderActionProps {
  ref?: Ref<View>;
  icon: GlyphName;
  label: string;
  size?: number;
  color?: string;
  onPress: () => void;
}

/** A small button beside a message's date. */
export function HeaderAction({ ref, icon, label, size = 20, color, onPress }: HeaderActionProps) {
  const { colors, isDark } = useTheme();
  return (
    <Touchable ref={ref} accessibilityLabel={label} hitSlop={TOUCH} onPress={onPress} style={styles.button}>
      <Glyph name={icon} size={size} color={color ?? (isDark ? colors.staticWhite : colors.iconSecondary)} />
    </Touchable>
  );
}

/**
 * Reaches far up and down but hardly sideways: the area is 44 high and 26 wide, so buttons
 * standing side by side take few touches from each other.
 */
const TOUCH = { top: 10, bottom: 10, left: 1, right: 1 };

const styles = StyleSheet.create({
  button: { width: 24, height: 24, alignItems: 'center', justifyContent: 'center' },
});
