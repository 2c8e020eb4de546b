import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withSequence,
  withTiming,
} from 'react-native-reanimated';
import { DIAGONAL, SafeLinearGradient } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface PinProps {
  /** One text for each digit, '' while it isn't typed. */
  pin: readonly string[];
  title: string;
  isError: boolean;
  errorMessage?: string;
  successMessage?: string;
  /** Shown in place of the other messages while something is in progress. */
  progressMessage?: string;
  /** The message changes every second, so screen readers don't announce it. */
  isCountdown?: boolean;
  /** Scales the row of dots. */
  scale?: SharedValue<number>;
}

const SHAKE = [10, -10, 10, 0];
const SHAKE_STEP_MS = 50;

/** The dots of a PIN, between a title and a message. */
export function Pin({
  pin,
  title,
  isError,
  errorMessage,
  successMessage,
  progressMessage,
  isCountdown = false,
  scale,
}: PinProps) {
  const { colors } = useTheme();
  const shift = useSharedValue(0);
  const wasError = useRef(isError);
  useEffect(() => {
    if (isError && !wasError.current) {
      const [first, ...others] = SHAKE.map((to) => withTiming(to, { duration: SHAKE_STEP_MS }));
      shift.value = withSequence(first!, ...others);
    }
    wasError.current = isError;
  }, [isError, shift]);
  const rowStyle = useAnimatedStyle(() => ({
    transform: [{ translateX: shift.value }, { scale: scale?.value ?? 1 }],
  }));

  const outcomeColor = errorMessage ? colors.statusErrorMessage : colors.statusSuccess;
  const filled = pin.filter((slot) => slot !== '').length;
  return (
    <View style={styles.column}>
      <View style={styles.heading}>
        <Typography
          accessibilityRole="header"
          font="secondary"
          weight="700"
          align="center"
          style={styles.title}
        >
          {title}
        </Typography>
      </View>
      <Animated.View
        accessible
        accessibilityRole="progressbar"
        accessibilityLabel={`${filled} of ${pin.length} digits`}
        aria-valuemin={0}
        aria-valuemax={pin.length}
        aria-valuenow={filled}
        style={[styles.dots, rowStyle]}
      >
        {pin.map((slot, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a dot is its place
          <Dot key={index} isFilled={slot !== ''} />
        ))}
      </Animated.View>
      <Typography
        accessibilityLiveRegion={isCountdown && !progressMessage ? 'none' : 'assertive'}
        align="center"
        color={progressMessage ? colors.textSecondary : outcomeColor}
        style={styles.message}
      >
        {progressMessage || errorMessage || successMessage}
      </Typography>
    </View>
  );
}

function Dot({ isFilled }: { isFilled: boolean }) {
  const { colors, isDark } = useTheme();
  // On a dark background the light grey would look like a typed digit.
  const empty = isDark ? colors.bgElevatedHoveredSolid : colors.iconInactive;
  if (!isFilled) return <View style={[styles.dot, { backgroundColor: empty }]} />;
  return (
    <SafeLinearGradient colors={[colors.staticNeon, colors.textLink]} {...DIAGONAL} style={styles.dot} />
  );
}

const styles = StyleSheet.create({
  column: { alignItems: 'center', paddingHorizontal: 16 },
  // Some titles need two lines on narrow phones. With a fixed height the pad doesn't move when the title changes.
  heading: { minHeight: 52, justifyContent: 'flex-end', marginBottom: 60 },
  title: { fontSize: 21, lineHeight: 26 },
  dots: { flexDirection: 'row', gap: 18 },
  dot: { width: 18, height: 18, borderRadius: 9 },
  // Always two lines high, so that a message moves nothing.
  message: { fontSize: 16, lineHeight: 20, minHeight: 40, marginTop: 20 },
});
