import { useEffect, useRef, useState } from 'react';
import {
  cancelAnimation,
  Easing,
  useReducedMotion,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useStableCallback } from '@/ui/hooks';
import { hasSeenIntro, markIntroSeen } from './tripIntro';

const TAKE_OFF_MS = 1800;
const TAKE_OFF = { duration: TAKE_OFF_MS, easing: Easing.inOut(Easing.cubic) };
const INTRO_DELAY_MS = 80;
const REST_MS = 220;
const FADE_OUT = { duration: 200, easing: Easing.out(Easing.quad) };
const HIDDEN_MS = 40;
const FADE_IN = { duration: 360, easing: Easing.inOut(Easing.cubic) };
const JUMP = { duration: 0 };
const FOLLOW = { duration: 1200, easing: Easing.inOut(Easing.quad) };

interface TakeOffOptions {
  /** The share of the route that is flown now, from 0 to 1. */
  progress: number;
  /** The first take-off waits until this is true. */
  isActive: boolean;
  introKey: string;
}

/**
 * Animates the plane. Usually it follows the real flight. On the first view of a flight, and after a tap, it flies the
 * whole route, fades out at the end and appears again at its real position.
 */
export function useTakeOff({ progress, isActive, introKey }: TakeOffOptions) {
  const isMotionReduced = useReducedMotion();
  const [isDue] = useState(() => !isMotionReduced && !hasSeenIntro(introKey));
  const [isRunning, setRunning] = useState(isDue);
  const wasStarted = useRef(false);
  const flown = useSharedValue(isDue ? 0 : progress);
  const visibility = useSharedValue(1);

  const takeOff = useStableCallback((delayMs: number) => {
    if (isMotionReduced) return;
    setRunning(true);
    cancelAnimation(flown);
    cancelAnimation(visibility);
    flown.value = 0;
    visibility.value = 1;
    const end = (hasFinished?: boolean) => {
      'worklet';
      // An interrupted take-off was replaced by a new one, which is still running.
      if (hasFinished) scheduleOnRN(setRunning, false);
    };
    if (progress === 1) {
      flown.value = withDelay(delayMs, withTiming(1, TAKE_OFF, end));
      return;
    }
    flown.value = withDelay(
      delayMs,
      withSequence(withTiming(1, TAKE_OFF), withDelay(REST_MS, withTiming(progress, JUMP, end))),
    );
    visibility.value = withDelay(
      delayMs + TAKE_OFF_MS,
      withSequence(withTiming(0, FADE_OUT), withDelay(HIDDEN_MS, withTiming(1, FADE_IN))),
    );
  });

  useEffect(() => {
    if (!isDue || !isActive || wasStarted.current) return;
    wasStarted.current = true;
    markIntroSeen(introKey);
    takeOff(INTRO_DELAY_MS);
  }, [isDue, isActive, introKey, takeOff]);

  useEffect(() => {
    if (!isRunning) flown.value = isMotionReduced ? progress : withTiming(progress, FOLLOW);
  }, [isRunning, isMotionReduced, progress, flown]);

  return { flown, visibility, takeOff };
}
