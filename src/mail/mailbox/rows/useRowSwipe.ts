import { useId, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import {
  cancelAnimation,
  Easing,
  type SharedValue,
  useAnimatedReaction,
  useSharedValue,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useStableCallback } from '@/ui/hooks';
import type { RowKey, SwipeableRowProps } from '../types';
import { closeOtherRows, registerRow } from './openRows';
import { applyPostArmResistance, getSwipeGestureIntent, getSwipeReleaseDecision } from './swipeMotion';
import type { SwipeSides } from './swipeSides';

const SPRING_CONFIG = { damping: 34, stiffness: 320, mass: 1 };
/** A finger that has rested this long throws nothing, though browsers still report how fast it came. */
const RESTING_MS = 60;
/** Within this time the press arrives whose touch has closed the row. */
const PRESS_DELAY_MS = 150;
const COMMIT_TIMING_CONFIG = { duration: 180, easing: Easing.out(Easing.cubic) };

interface RowSwipeOptions
  extends Pick<
    SwipeableRowProps,
    'rowKey' | 'onSwipeOpenChange' | 'onSwipeGestureActiveChange' | 'selectionMode'
  > {
  isEnabled: boolean;
  sides: SwipeSides;
  /** Where the row begins and ends in the window. */
  leftEdge: number;
  rightEdge: number;
  /** The finger has carried the row all the way to a side. */
  onFullSwipe: (side: 'left' | 'right') => void;
}

export interface RowSwipe {
  gesture: ReturnType<typeof Gesture.Pan>;
  /** Positive to the right. */
  translateX: SharedValue<number>;
  /** False while a finger holds the row. */
  isReleased: SharedValue<boolean>;
  isOpen: boolean;
  /** The actions below are made for rows that somebody has touched. */
  hasActions: boolean;
  close: () => void;
  /** The same for a tap on the row; what a browser reports as one at the end of a drag is none. */
  closeByTap: () => void;
}

/** Moves a row with the finger. All of it runs on the animation thread, which only says what has come of it. */
export function useRowSwipe(options: RowSwipeOptions): RowSwipe {
  const { sides, isEnabled, leftEdge, rightEdge, selectionMode } = options;
  const instanceId = useId();
  const key = options.rowKey ?? instanceId;

  const translateX = useSharedValue(0);
  const startX = useSharedValue(0);
  const touchX = useSharedValue(0);
  const touchY = useSharedValue(0);
  const movedAt = useSharedValue(0);
  const isReleased = useSharedValue(true);
  const isDragged = useSharedValue(false);

  const [isOpen, setIsOpen] = useState(false);
  const [hasActions, setHasActions] = useState(false);
  /** What the list was told last. */
  const row = useRef({ isOpen: false, isDragged: false, wasDragged: false, unregister: () => {} }).current;
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);

  /** A tap closes the row before it arrives as a press on it: until then the row still counts as open for its content. */
  const reportOpen = useStableCallback((of: RowKey, open: boolean, isByTap = false) => {
    if (open === row.isOpen) return;
    row.isOpen = open;
    clearTimeout(closing.current);
    if (isByTap) closing.current = setTimeout(setIsOpen, PRESS_DELAY_MS, open);
    else setIsOpen(open);
    options.onSwipeOpenChange?.(of, open);
  });
  const reportDragged = useStableCallback((of: RowKey, dragged: boolean) => {
    if (dragged === row.isDragged) return;
    row.isDragged = dragged;
    options.onSwipeGestureActiveChange?.(of, dragged);
  });
  const performFullSwipe = useStableCallback(options.onFullSwipe);

  const close = useStableCallback(() => {
    translateX.value = withSpring(0, SPRING_CONFIG);
    reportOpen(key, false);
  });
  const closeByTap = useStableCallback(() => {
    if (!row.wasDragged) close();
  });

  const onTouched = useStableCallback(() => {
    row.wasDragged = false;
    row.unregister();
    row.unregister = registerRow(row, close);
    setHasActions(true);
  });
  const onDragStart = useStableCallback(() => {
    row.wasDragged = true;
    closeOtherRows(row);
    reportDragged(key, true);
  });
  const onDragEnd = useStableCallback(() => reportDragged(key, false));
  const onSettled = useStableCallback((open: boolean) => {
    if (open) closeOtherRows(row);
    reportOpen(key, open, !open && !row.wasDragged);
  });
  const onSelectionStart = useStableCallback(() => {
    reportOpen(key, false);
    reportDragged(key, false);
    setHasActions(false);
  });

  const { right, rightOpenWidth } = sides;
  // biome-ignore lint/correctness/useExhaustiveDependencies: a cell of the list that shows another message starts at rest
  useLayoutEffect(
    () => () => {
      translateX.value = 0;
      startX.value = 0;
      isReleased.value = true;
      isDragged.value = false;
      reportOpen(key, false);
      reportDragged(key, false);
      clearTimeout(closing.current);
      setIsOpen(false);
      row.unregister();
      setHasActions(false);
    },
    [key, right, rightOpenWidth],
  );

  useAnimatedReaction(
    () => selectionMode?.value ?? false,
    (isSelecting, wasSelecting) => {
      if (!isSelecting || wasSelecting !== false) return;
      if (translateX.value === 0 && !isDragged.value) return;
      translateX.value = withSpring(0, SPRING_CONFIG);
      startX.value = 0;
      isReleased.value = true;
      isDragged.value = false;
      scheduleOnRN(onSelectionStart);
    },
    [selectionMode],
  );

  const gesture = useMemo(() => {
    const release = (velocityX: number) => {
      'worklet';
      isReleased.value = true;
      const x = translateX.value;
      const start = startX.value;
      if (x === 0 && start === 0) return;

      const isLeft = x > 0 || start > 0;
      const direction = isLeft ? 1 : -1;
      const openWidth = isLeft ? sides.leftOpenWidth : sides.rightOpenWidth;
      const decision = getSwipeReleaseDecision({
        canCommit: !isLeft || sides.canCommitLeft,
        commitThreshold: isLeft ? sides.leftArm : sides.rightArm,
        initialReveal: Math.max(0, start * direction),
        openWidth,
        reveal: Math.max(0, x * direction),
        side: isLeft ? 'left' : 'right',
        velocityX,
      });
      if (decision === 'commit') {
        const travel = isLeft ? sides.leftTravel : sides.rightTravel;
        scheduleOnRN(onSettled, false);
        translateX.value = withTiming(travel * direction, COMMIT_TIMING_CONFIG, (isFinished) => {
          // Whatever stopped the row on its way, a touch or another row, has spared it the action.
          if (!isFinished) return;
          scheduleOnRN(performFullSwipe, isLeft ? 'left' : 'right');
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
        startX.value = translateX.value;
        isReleased.value = false;
        isDragged.value = false;
      })
      .onTouchesDown(({ changedTouches, numberOfTouches }, manager) => {
        const touch = changedTouches[0];
        if (!touch || numberOfTouches > 1) return;
        touchX.value = touch.absoluteX;
        touchY.value = touch.absoluteY;
        const distanceFromEnd = Math.min(touch.absoluteX - leftEdge, rightEdge - touch.absoluteX);
        const isInReach = distanceFromEnd <= sides.zoneWidth || translateX.value !== 0;
        if (isInReach && !selectionMode?.value) {
          scheduleOnRN(onTouched);
        } else {
          isReleased.value = true;
          manager.fail();
        }
      })
      .onTouchesMove(({ changedTouches, allTouches }, manager) => {
        const touch = changedTouches[0] ?? allTouches[0];
        if (!touch || isDragged.value) return;
        const intent = getSwipeGestureIntent(touch.absoluteX - touchX.value, touch.absoluteY - touchY.value);
        if (intent === 'activate') manager.activate();
        else if (intent === 'fail') manager.fail();
      })
      .onStart(() => {
        isDragged.value = true;
        scheduleOnRN(onDragStart);
      })
      .onUpdate(({ absoluteX }) => {
        // The list may have given the row another message under the finger.
        if (isReleased.value) return;
        movedAt.value = Date.now();
        const x = startX.value + absoluteX - touchX.value;
        if (x <= 0) translateX.value = -applyPostArmResistance(-x, sides.rightArm);
        else translateX.value = sides.canRevealLeft ? applyPostArmResistance(x, sides.leftArm) : 0;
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
  }, [
    sides,
    isEnabled,
    leftEdge,
    rightEdge,
    selectionMode,
    translateX,
    startX,
    touchX,
    touchY,
    movedAt,
    isReleased,
    isDragged,
    onTouched,
    onDragStart,
    onDragEnd,
    onSettled,
    performFullSwipe,
  ]);

  return { gesture, translateX, isReleased, isOpen, hasActions, close, closeByTap };
}
