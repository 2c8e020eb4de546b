/*
 * Draws a row of three small dots that blink in turn through Reanimated's keyframe styles, so
 * neither state nor a timer is needed; screen readers skip the row.
 */
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useTheme } from '@/ui/theme';

/**
 * Milliseconds by which each dot starts late. They are also the React keys, so they must differ.
 */
const DELAYS = [0, 200, 400];
const CYCLE_MS = 800;

/** Three dots that move while the service prepares a text. */
export function TypingDots() {
  const { colors } = useTheme();
  return (
    <View aria-hidden style={styles.dots}>
      {DELAYS.map((delay) => (
        <Animated.View
          key={delay}
          style={[styles.dot, BLINKING, { animationDelay: delay, backgroundColor: colors.textLink }]}
        />
      ))}
    </View>
  );
}

/**
 * Begins and ends at the resting opacity of `styles.dot`, so neither the delay nor the repeat
 * shows a jump.
 */
const BLINKING = {
  animationName: { from: { opacity: 0.3 }, '50%': { opacity: 1 }, to: { opacity: 0.3 } },
  animationDuration: CYCLE_MS,
  animationIterationCount: 'infinite',
  animationTimingFunction: 'linear',
} as const;

const styles = StyleSheet.create({
  dots: { flexDirection: 'row', gap: 4, paddingLeft: 4 },
  dot: { width: 6, height: 6, borderRadius: 3, opacity: 0.3 },
});
