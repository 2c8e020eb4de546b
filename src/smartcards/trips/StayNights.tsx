import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  Easing,
  Extrapolation,
  interpolate,
  useAnimatedStyle,
  useReducedMotion,
  useSharedValue,
  withDelay,
  withTiming,
} from 'react-native-reanimated';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { PICTURE } from './flightPicture';
import { hasSeenIntro, markIntroSeen } from './tripIntro';

interface StayNightsProps {
  label?: string;
  /** Whether the card around it is open. */
  active: boolean;
  introKey: string;
}

const DELAY_MS = 80;
const DRAWING = { duration: 700, easing: Easing.out(Easing.cubic) };

/** A line for the nights between two days. It draws itself when the stay is shown for the first time. */
export function StayNights({ label, active, introKey }: StayNightsProps) {
  const { colors } = useTheme();
  const isMotionReduced = useReducedMotion();
  const [isDue] = useState(() => !isMotionReduced && !hasSeenIntro(introKey));
  const drawn = useSharedValue(isDue ? 0 : 1);
  useEffect(() => {
    if (!isDue || !active) return;
    markIntroSeen(introKey);
    drawn.value = withDelay(DELAY_MS, withTiming(1, DRAWING));
  }, [isDue, active, introKey, drawn]);

  const line = useAnimatedStyle(() => ({ transform: [{ scaleX: drawn.value }] }));
  const text = useAnimatedStyle(() => ({
    opacity: interpolate(drawn.value, [0.5, 1], [0, 1], Extrapolation.CLAMP),
  }));
  return (
    <View style={styles.nights}>
      <Animated.View style={[styles.line, { backgroundColor: colors.staticNeon }, line]} />
      {label && (
        <Animated.View style={text}>
          <Typography align="center" color={colors.textTertiary} numberOfLines={1} style={styles.label}>
            {label}
          </Typography>
        </Animated.View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  // Long dates beside this line shrink, so that the number of nights stays visible.
  nights: { flex: 1, minWidth: 60, height: PICTURE.height, paddingTop: 16, gap: 6 },
  line: { marginHorizontal: 8, height: 2, borderRadius: 1, transformOrigin: 'left' },
  label: { fontSize: 12, lineHeight: 16 },
});
