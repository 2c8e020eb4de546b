/*
 * Draws a small ellipsis button that keeps no state of its own. The parent passes `isActive` and
 * hears of a press through `onClick`. `isActive` reaches only `aria-expanded`, so the button looks
 * the same in both states.
 */
import { StyleSheet } from 'react-native';
import { Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';

interface BlockquoteButtonProps {
  /** The quoted part is shown. */
  isActive: boolean;
  onClick: () => void;
}

/** Shows and hides what a message quotes. */
export function BlockquoteButton({ isActive, onClick }: BlockquoteButtonProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityLabel="Quoted text"
      aria-expanded={isActive}
      hitSlop={10}
      onPress={onClick}
      style={[styles.button, { backgroundColor: colors.bgSurfaceHovered }]}
    >
      <Glyph name="ellipsis" size={14} color={colors.iconSecondary} />
    </Touchable>
  );
}

/**
 * With the `hitSlop` of 10 on each side, the 24 points become a touch area of 44.
 */
const styles = StyleSheet.create({
  button: { width: 24, height: 24, borderRadius: 6, alignItems: 'center', justifyContent: 'center' },
});
