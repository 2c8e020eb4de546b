/*
 * Draws a horizontal bar whose gradient fill glides to each new `progress`. The width is animated
 * through a shared value, while the value for screen readers jumps to the new percentage at once.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { SafeLinearGradient } from '@/ui/controls';
import { useTheme } from '@/ui/theme';

const FILL_MS = 500;
const LEFT = { x: 0, y: 0 };
const RIGHT = { x: 1, y: 0 };

/** `progress`: from 0 to 1. */
export function ProgressBar({ progress }: { progress: number }) {
  const { colors } = useTheme();
  // Starts at the first `progress`, so the bar appears already filled that far instead of growing
  // from zero.
  const filled = useSharedValue(progress);
  useEffect(() => {
    // A change during an animation continues from the width reached so far.
    filled.value = withTiming(progress, { duration: FILL_MS });
  }, [progress, filled]);
  // A value of 0.25 gives a width of 25%.
  const fill = useAnimatedStyle(() => ({ width: `${filled.value * 100}%` }));
  return (
    <View
      accessibilityRole="progressbar"
      aria-label="Progress"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(progress * 100)}
      style={[styles.bar, { backgroundColor: colors.borderDividerInSettings }]}
    >
      <Animated.View style={[styles.fill, fill]}>
        <SafeLinearGradient
          colors={[colors.iconStar, colors.staticNeon]}
          start={LEFT}
          end={RIGHT}
          style={StyleSheet.absoluteFill}
        />
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({ bar: { height: 8 }, fill: { height: '100%' } });
