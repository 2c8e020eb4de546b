/*
 * Draws a circular progress indicator from two stacked circles: a full track and an arc over it.
 * The progress value becomes a target fraction, and two shared values animate from it, one for the
 * arc's length and one for its turning. A null progress fixes the length at a quarter and starts
 * the turning, while a number stops it and lets the arc grow.
 */
import { type ReactNode, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedProps,
  useAnimatedStyle,
  useReducedMotion,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import { Circle, Svg } from 'react-native-svg';

interface DownloadProgressRingProps {
  /** From 0 to 1. Null while the file's size is unknown. */
  progress: number | null;
  size?: number;
  strokeWidth?: number;
  color: string;
  trackColor: string;
  /** Placed in the middle of the ring. */
  children?: ReactNode;
}

const MovingCircle = Animated.createAnimatedComponent(Circle);

/** A download that has just begun already shows this much of the ring. */
const SHORTEST_ARC = 0.04;
const SPINNING_ARC = 0.25;
const GROW = { duration: 220, easing: Easing.out(Easing.quad) };
const TURN = { duration: 1100, easing: Easing.linear };

/** Shows how much of a file has been downloaded. While its size is unknown, an arc turns round. */
export function DownloadProgressRing({
  progress,
  size = 28,
  strokeWidth = 2,
  color,
  trackColor,
  children,
}: DownloadProgressRingProps) {
  const isMotionReduced = useReducedMotion();
  const isSpinning = progress === null;
  // Keeps the fraction between 0.04 and 1: progress 0.01 gives 0.04, and 1.2 gives 1.
  const target = isSpinning ? SPINNING_ARC : Math.max(SHORTEST_ARC, Math.min(1, progress));
  const filled = useSharedValue(target);
  const rotation = useSharedValue(0);

  useEffect(() => {
    filled.value = isMotionReduced ? target : withTiming(target, GROW);
  }, [target, isMotionReduced, filled]);

  useEffect(() => {
    // Back to the start, so that an arc of known length begins at the top again once the size is
    // known.
    rotation.value = 0;
    if (isSpinning && !isMotionReduced) rotation.value = withRepeat(withTiming(1, TURN), -1);
    // The repeat count of -1 never ends by itself, so the turning must be cancelled here.
    return () => cancelAnimation(rotation);
  }, [isSpinning, isMotionReduced, rotation]);

  const radius = (size - strokeWidth) / 2;
  const circumference = 2 * Math.PI * radius;
  // The single dash is as long as the circle, and the offset hides the rest of it. With size 28
  // and stroke 2 the circumference is about 81.7, so a quarter arc has an offset of about 61.3.
  const arc = useAnimatedProps(() => ({ strokeDashoffset: circumference * (1 - filled.value) }));
  // A circle's stroke starts at three o'clock; -90 degrees moves the start to the top.
  const turn = useAnimatedStyle(() => ({ transform: [{ rotate: `${360 * rotation.value - 90}deg` }] }));
  const circle = { cx: size / 2, cy: size / 2, r: radius, strokeWidth, fill: 'none' };
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel="Downloading"
      accessibilityValue={isSpinning ? undefined : { min: 0, max: 100, now: Math.round(progress * 100) }}
      style={[styles.box, { width: size, height: size }]}
    >
      <Animated.View style={[StyleSheet.absoluteFill, turn]}>
        <Svg aria-hidden width={size} height={size}>
          <Circle {...circle} stroke={trackColor} />
          <MovingCircle
            {...circle}
            animatedProps={arc}
            stroke={color}
            strokeLinecap="round"
            strokeDasharray={[circumference, circumference]}
          />
        </Svg>
      </Animated.View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ box: { alignItems: 'center', justifyContent: 'center' } });
