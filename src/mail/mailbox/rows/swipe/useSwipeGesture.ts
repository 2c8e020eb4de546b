import { useMemo } from 'react';
import { Gesture, type PanGesture } from 'react-native-gesture-handler';
import {
  cancelAnimation,
  Easing,
  makeMutable,
  type SharedValue,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import {
  applyPostArmResistance,
  getSwipeGestureIntent,
  getSwipeReleaseDecision,
} from '@/ui/swipe/swipeMotion';
import type { SwipeSides } from './swipeSides';

export const SPRING_CONFIG = { damping: 34, stiffness: 320, mass: 1 };
const COMMIT_TIMING_CONFIG = { duration: 180, easing: Easing.out(Easing.cubic) };
/** A finger that has rested this long throws nothing, though browsers still report how fast it came. */
const RESTING_MS = 60;

/** Where a row is, on the animation thread. */
export interface RowMotion {
  /** Positive to the right. */
  translateX: SharedValue<number>;
  /** False while a finger holds the row. */
  isReleased: SharedValue<boolean>;
  isDragged: SharedValue<boolean>;
  /** Of the touch: where it began, and where the row was then. */
  start: SharedValue<{ x: number; y: number; translateX: number }>;
}

export const createRowMotion = (): RowMotion => ({
  translateX: makeMutable(0),
  isReleased: makeMutable(true),
  isDragged: makeMutable(false),
  start: makeMutable({ x: 0, y: 0, translateX: 0 }),
});

/** Puts the row to rest at once. A drag that is still under way moves it no more. */
export function resetRowMotion({ translateX, isReleased, isDragged }: RowMotion): void {
  isReleased.value = true;
  isDragged.value = false;
  translateX.value = 0;
}

export function springRowBack({ translateX }: RowMotion): void {
  translateX.value = withSpring(0, SPRING_CONFIG);
}

/** What has come of a touch. */
export interface SwipeEvents {
  onTouched: () => void;
  onDragStart: () => void;
  onDragEnd: () => void;
  onSettled: (isOpen: boolean) => void;
  onFullSwipe: (side: 'left' | 'right') => void;
}

interface SwipeLimits {
  sides: SwipeSides;
  /** Where the row begins in the window, and how wide it is. */
  leftEdge: number;
  width: number;
  isEnabled: boolean;
  /** Nothing is dragged while rows are being selected. */
  selectionMode: SharedValue<boolean> | undefined;
}

/** Moves a row with the finger. All of it runs on the animation thread, which only says what has come of it. */
function createSwipeGesture(motion: RowMotion, limits: SwipeLimits, events: SwipeEvents) {
  const { translateX, isReleased, isDragged, start } = motion;
  const { sides, leftEdge, width, isEnabled, selectionMode } = limits;
  const rightEdge = leftEdge + width;
  const { onTouched, onDragStart, onDragEnd, onSettled, onFullSwipe } = events;
  const movedAt = makeMutable(0);
  /** How far the touch has carried the row to either side. */
  const furthest = makeMutable(0);

  const release = (velocityX: number) => {
    'worklet';
    isReleased.value = true;
    const x = translateX.value;
    const before = start.value.translateX;
    if (x === 0 && before === 0) return;

    const isLeft = x > 0 || before > 0;
    const direction = isLeft ? 1 : -1;
    const openWidth = isLeft ? sides.leftOpenWidth : sides.rightOpenWidth;
    const decision = getSwipeReleaseDecision({
      canCommit: !isLeft || sides.canCommitLeft,
      commitThreshold: isLeft ? sides.leftArm : sides.rightArm,
      initialReveal: Math.max(0, before * direction),
      openWidth,
      reveal: Math.max(0, x * direction),
      furthestReveal: Math.max(0, furthest.value),
      side: isLeft ? 'left' : 'right',
      velocityX,
    });
    if (decision === 'commit') {
      const travel = isLeft ? sides.leftTravel : sides.rightTravel;
      scheduleOnRN(onSettled, false);
      translateX.value = withTiming(travel * direction, COMMIT_TIMING_CONFIG, (isFinished) => {
        // Whatever stopped the row on its way, a touch or another row, has spared it the action.
        if (!isFinished) return;
        scheduleOnRN(onFullSwipe, isLeft ? 'left' : 'right');
        translateX.value = withSpring(0, SPRING_CONFIG);
      });
      return;
    }
    const stays = decision === 'open' && (!isLeft || sides.canRevealLeft);
    translateX.value = withSpring(stays ? openWidth * direction : 0, SPRING_CONFIG);
    scheduleOnRN(onSettled, stays);
  };

  return Gesture.Pan()
    .enabled(isEnabled)
    .manualActivation(true)
    .maxPointers(1)
    .onBegin(() => {
      cancelAnimation(translateX);
      isReleased.value = false;
      isDragged.value = false;
    })
    .onTouchesDown(({ changedTouches, numberOfTouches }, manager) => {
      const touch = changedTouches[0];
      if (!touch || numberOfTouches > 1) return;
      const { absoluteX: x, absoluteY: y } = touch;
      start.value = { x, y, translateX: translateX.value };
      const isInZone = Math.min(x - leftEdge, rightEdge - x) <= sides.zoneWidth;
      if ((isInZone || translateX.value !== 0) && !selectionMode?.value) {
        scheduleOnRN(onTouched);
      } else {
        isReleased.value = true;
        manager.fail();
      }
    })
    .onTouchesMove(({ changedTouches, allTouches }, manager) => {
      const touch = changedTouches[0] ?? allTouches[0];
      if (!touch || isDragged.value) return;
      const intent = getSwipeGestureIntent(touch.absoluteX - start.value.x, touch.absoluteY - start.value.y);
      if (intent === 'activate') manager.activate();
      else if (intent === 'fail') manager.fail();
    })
    .onStart(() => {
      isDragged.value = true;
      furthest.value = 0;
      scheduleOnRN(onDragStart);
    })
    .onUpdate(({ absoluteX }) => {
      // The list may have given the row another message under the finger.
      if (isReleased.value) return;
      movedAt.value = Date.now();
      const x = start.value.translateX + absoluteX - start.value.x;
      if (x <= 0) translateX.value = -applyPostArmResistance(-x, sides.rightArm);
      else translateX.value = sides.canRevealLeft ? applyPostArmResistance(x, sides.leftArm) : 0;
      furthest.value = Math.max(furthest.value, Math.abs(translateX.value));
    })
    .onEnd(({ velocityX }) => {
      const isResting = Date.now() - movedAt.value > RESTING_MS;
      if (!isReleased.value) release(isResting ? 0 : velocityX);
    })
    .onFinalize(() => {
      if (!isReleased.value) release(0);
      if (!isDragged.value) return;
      isDragged.value = false;
      scheduleOnRN(onDragEnd);
    });
}

export function useSwipeGesture(motion: RowMotion, limits: SwipeLimits, events: SwipeEvents): PanGesture {
  const { sides, leftEdge, width, isEnabled, selectionMode } = limits;
  return useMemo(
    () => createSwipeGesture(motion, { sides, leftEdge, width, isEnabled, selectionMode }, events),
    [motion, sides, leftEdge, width, isEnabled, selectionMode, events],
  );
}
