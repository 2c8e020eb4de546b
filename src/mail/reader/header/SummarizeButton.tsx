/*
 * Draws the glass button that asks for a summary, either as a round icon or as a pill with a
 * label. While loading, a turning ring replaces the star and the press handler is taken away.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';
import { turning } from '@/ui/controls';
import { GlassControl } from '@/ui/glass';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { SummarizeStarIcon } from './SummarizeStarIcon';

interface SummarizeButtonProps {
  onPress: () => void;
  /** Shows a label, for a user who has never used the button. */
  isLabelled: boolean;
  /**
   * Also changes the accessibility label, so the round form announces its state without visible
   * text.
   */
  isLoading: boolean;
}

export const SummarizeButton = memo(function SummarizeButton({
  onPress,
  isLabelled,
  isLoading,
}: SummarizeButtonProps) {
  const { colors } = useTheme();
  const size = isLabelled ? 24 : 26;
  return (
    <GlassControl
      accessibilityLabel={isLoading ? 'Summarizing' : 'Summarize'}
      padding={0}
      // Not disabled while loading, because a disabled button would lose the keyboard's focus.
      onPress={isLoading ? undefined : onPress}
      style={isLabelled ? styles.pill : styles.round}
    >
      {isLoading ? (
        <Animated.View style={TURNING}>
          <Glyph name="loading-ring" size={22} color={colors.textPrimary} />
        </Animated.View>
      ) : (
        <SummarizeStarIcon width={size} height={size} />
      )}
      {isLabelled && <Typography weight="500">{isLoading ? 'Summarizing' : 'Summarize'}</Typography>}
    </GlassControl>
  );
});

/**
 * Created once, so that renders during loading pass the same style object to the ring.
 */
const TURNING = turning(1000);

/**
 * Both forms are 44 high with a radius of 22, half the height. The pill's minimum width keeps it
 * from changing size between the two labels as long as both fit into 146.
 */
const styles = StyleSheet.create({
  round: { width: 44, height: 44, borderRadius: 22 },
  pill: {
    height: 44,
    minWidth: 146,
    borderRadius: 22,
    flexDirection: 'row',
    gap: 6,
    paddingHorizontal: 14,
  },
});
