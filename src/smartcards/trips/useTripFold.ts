/*
 * Keeps the state of a fold in three places: a set that outlives the component, shared values that
 * set the height during the animation, and React state that follows at its end. A tap changes the
 * set first, and the rest takes its direction from there.
 */
import { useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import {
  Easing,
  useAnimatedStyle,
  useReducedMotion,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useStableCallback } from '@/ui/hooks';

const FOLD = { duration: 340, easing: Easing.bezier(0.25, 0.1, 0.25, 1) };

/** The keys of the folded cards. They are forgotten when the application ends. */
const collapsedTripCards = new Set<string>();

/** Folds and unfolds the card of a trip. `isExpanded` changes only when the animation has ended. */
export function useTripFold(key: string) {
  const isMotionReduced = useReducedMotion();
  const [isExpanded, setExpanded] = useState(() => !collapsedTripCards.has(key));
  /** 0 is folded, 1 is open. */
  const fold = useSharedValue(isExpanded ? 1 : 0);
  const isMoving = useSharedValue(false);
  const bodyHeight = useSharedValue(0);

  const toggle = useStableCallback(() => {
    // `delete` returns true if the card was folded. `isExpanded` is still old during an animation,
    // so only the set lets a second tap turn it round.
    const isOpening = collapsedTripCards.delete(key);
    if (!isOpening) collapsedTripCards.add(key);
    const target = isOpening ? 1 : 0;
    if (isMotionReduced) {
      fold.value = target;
      setExpanded(isOpening);
      return;
    }
    isMoving.value = true;
    fold.value = withTiming(target, FOLD, (hasFinished) => {
      // An animation that a new tap replaces ends here, or it would clear `isMoving` under its
      // successor.
      if (!hasFinished) return;
      isMoving.value = false;
      scheduleOnRN(setExpanded, isOpening);
    });
  });

  const holderStyle = useAnimatedStyle(() => {
    // 'auto' can't be animated, so a body of 200 at a fold of 0.5 gets a height of 100.
    if (isMoving.value) return { height: bodyHeight.value * fold.value };
    return { height: fold.value === 1 ? 'auto' : 0 };
  });
  const measureBody = useStableCallback(({ nativeEvent }: LayoutChangeEvent) => {
    bodyHeight.value = nativeEvent.layout.height;
  });
  return { isExpanded, fold, toggle, holderStyle, measureBody };
}
