/*
 * Draws a button with three dots that passes a press to its parent and keeps no state: `isActive`
 * comes from outside and sets both `aria-expanded` and the fill.
 */
import { GlassControl } from '@/ui/glass';
import { Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';

interface BlockquoteButtonProps {
  onPress: () => void;
  isActive: boolean;
  /** The background of the button while it is active. */
  activeColor?: string;
}

/**
 * The radius of 20 is half of the side of 40, so the square becomes a circle.
 */
export function BlockquoteButton({ onPress, isActive, activeColor }: BlockquoteButtonProps) {
  const { colors, isDark } = useTheme();
  return (
    <GlassControl
      onPress={onPress}
      accessibilityLabel="Toggle quoted text"
      aria-expanded={isActive}
      cornerRadius={20}
      padding={0}
      style={{ width: 40, height: 40 }}
      nativeFillColor={isActive ? (activeColor ?? colors.bgElevatedHoveredSolid) : undefined}
    >
      <Icon name="ellipsis" size={20} color={isDark ? colors.staticWhite : colors.iconSecondary} />
    </GlassControl>
  );
}
