/*
 * Shows a shower of confetti driven by a single progress value. `Confetti` first asks for the
 * system's motion setting, then mounts `Shower`, which computes all flights in advance and runs
 * the progress linearly from 0 to 1. Each `Piece` interpolates its own position, flip, rotation
 * and opacity from that value, without a React render per frame.
 */
import { memo, useEffect, useMemo, useState } from 'react';
import { AccessibilityInfo, StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  Extrapolation,
  interpolate,
  ReduceMotion,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useStableCallback } from '@/ui/hooks';
import { CONFETTI_COLORS, type ConfettiPiece, makeConfetti } from './confettiPieces';

interface ConfettiProps {
  colors?: readonly string[];
  countPerSide?: number;
  /** In milliseconds. */
  duration?: number;
  onEnd?: () => void;
}

/** One shower over the whole window, left out if the user has turned animations off. Touches pass through it. */
export function Confetti(props: ConfettiProps) {
  // False until the setting is known, so nothing flashes up for a user who has reduced motion.
  const [isMotionAllowed, setMotionAllowed] = useState(false);
  useEffect(() => {
    let isOver = false;
    const decide = (isMotionReduced: boolean) => !isOver && setMotionAllowed(!isMotionReduced);
    // If the setting can't be read, motion counts as allowed.
    AccessibilityInfo.isReduceMotionEnabled().then(decide, () => decide(false));
    return () => {
      isOver = true;
    };
  }, []);
  return isMotionAllowed ? <Shower {...props} /> : null;
}

function Shower({ colors = CONFETTI_COLORS, countPerSide = 40, duration = 3200, onEnd }: ConfettiProps) {
  const { width, height } = useWindowDimensions();
  const progress = useSharedValue(0);
  const finish = useStableCallback(() => onEnd?.());
  // Durations change from milliseconds to seconds here: 3200 becomes 3.2. A new `colors` array
  // makes new random flights, so callers should pass a stable one.
  const pieces = useMemo(
    () => makeConfetti({ colors, countPerSide, duration: duration / 1000, width, height }),
    [colors, countPerSide, duration, width, height],
  );
  useEffect(() => {
    // The sampled points already contain drag and fall, so easing would distort them. `Confetti`
    // has checked the motion setting, hence `Never`.
    const timing = { duration, easing: Easing.linear, reduceMotion: ReduceMotion.Never };
    // Runs on the UI thread, with false after a cancellation, so `onEnd` is called only after a
    // whole run.
    progress.value = withTiming(1, timing, (isWhole) => {
      if (isWhole) scheduleOnRN(finish);
    });
    return () => cancelAnimation(progress);
  }, [duration, finish, progress]);
  return (
    <View aria-hidden style={[styles.layer, { width, height }]}>
      {pieces.map((piece, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a piece is its place in the shower
        <Piece key={index} piece={piece} progress={progress} />
      ))}
    </View>
  );
}

const Piece = memo(({ piece, progress }: { piece: ConfettiPiece; progress: SharedValue<number> }) => {
  const { color, width, height, cornerRadius, points, x, y, flip, turn, fade } = piece;
  // Opacity needs the clamp because its first point is the piece's delay: before it, extrapolation
  // would go below 0. The other points span 0 to 1.
  const flying = useAnimatedStyle(() => {
    const now = progress.value;
    return {
      opacity: interpolate(now, fade.points, fade.opacity, Extrapolation.CLAMP),
      transform: [
        { translateX: interpolate(now, points, x) },
        { translateY: interpolate(now, points, y) },
        { rotate: `${now * turn}deg` },
        { scaleY: interpolate(now, points, flip) },
      ],
    };
  }, [piece]);
  const shape = { width, height, borderRadius: cornerRadius, backgroundColor: color };
  return <Animated.View style={[styles.piece, shape, flying]} />;
});

const styles = StyleSheet.create({
  layer: { position: 'absolute', top: 0, left: 0, overflow: 'hidden', pointerEvents: 'none' },
  piece: { position: 'absolute', top: 0, left: 0 },
});
