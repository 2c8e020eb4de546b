import { useLayoutEffect, useMemo, useState } from 'react';
import {
  Gesture,
  type GestureStateChangeEvent,
  type GestureStateManager,
  type GestureTouchEvent,
  type GestureUpdateEvent,
  type PanGesture,
  type PanGestureHandlerEventPayload,
} from 'react-native-gesture-handler';
import {
  cancelAnimation,
  Easing,
  makeMutable,
  type SharedValue,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN, scheduleOnUI } from 'react-native-worklets';
import { useContentWidth } from '@/ui/hooks';
import {
  applyPostArmResistance,
  getSwipeGestureIntent,
  getSwipeReleaseDecision,
} from '@/ui/swipe/swipeMotion';
import { getStartZone, type RowSides } from './rowSides';

export const SPRING_CONFIG = { damping: 34, stiffness: 320, mass: 1 };
const COMMIT_TIMING_CONFIG = { duration: 180, easing: Easing.out(Easing.cubic) };

/** The position of a row on the animation thread. Only rows that the user has touched have one. */
export interface RowMotion {
  /** Positive to the right. */
  translateX: SharedValue<number>;
  cornerRadius: SharedValue<number>;
  /** A finger holds the row. */
  isHeld: SharedValue<boolean>;
}

interface MovableRow extends RowMotion {
  sides: RowSides;
}

export const createRowMotion = (): RowMotion => ({
  translateX: makeMutable(0),
  cornerRadius: makeMutable(0),
  isHeld: makeMutable(false),
});

/** Moves the row back without an animation. A drag that is still under way no longer moves it. */
export function resetRowMotion({ translateX, isHeld }: RowMotion): void {
  isHeld.value = false;
  translateX.value = 0;
}

export function springRowBack({ translateX }: RowMotion): void {
  translateX.value = withSpring(0, SPRING_CONFIG);
}

/** Moves the row with the finger. Beyond the threshold of the full swipe it follows less and less. */
function dragRow({ translateX, sides }: MovableRow, x: number): void {
  'worklet';
  if (x <= 0) translateX.value = -applyPostArmResistance(-x, sides.rightArm);
  else translateX.value = sides.canRevealLeft ? applyPostArmResistance(x, sides.leftArm) : 0;
}

/** The course of a touch, at the moment when the finger lifts. */
interface Drag {
  /** The row's position when the finger went down. */
  from: number;
  /** The largest distance of the row from its closed position. */
  furthest: number;
  velocityX: number;
}

/**
 * Where a row ends after the finger has lifted. `fullLeft` and `fullRight` perform the action of a full swipe, which
 * began at the row's left or right side.
 */
type RowEnd = 'opened' | 'closed' | 'fullLeft' | 'fullRight';

/** Starts the animation that follows when the finger lifts: back, to the open position, or all the way. */
function releaseRow(row: MovableRow, drag: Drag, tell: (end: RowEnd) => void): void {
  'worklet';
  const { translateX, isHeld, sides } = row;
  const { from, furthest, velocityX } = drag;
  isHeld.value = false;
  const x = translateX.value;
  if (x === 0 && from === 0) return;

  const isLeft = x > 0 || from > 0;
  const direction = isLeft ? 1 : -1;
  const openWidth = isLeft ? sides.leftOpenWidth : sides.rightOpenWidth;
  const decision = getSwipeReleaseDecision({
    canCommit: !isLeft || sides.canCommitLeft,
    commitThreshold: isLeft ? sides.leftArm : sides.rightArm,
    initialReveal: Math.max(0, from * direction),
    openWidth,
    reveal: Math.max(0, x * direction),
    furthestReveal: furthest,
    side: isLeft ? 'left' : 'right',
    velocityX,
  });
  if (decision === 'commit') {
    const travel = isLeft ? sides.leftTravel : sides.rightTravel;
    tell('closed');
    translateX.value = withTiming(travel * direction, COMMIT_TIMING_CONFIG, (isFinished) => {
      // If a touch or another row has stopped the animation, the action is not performed.
      if (!isFinished) return;
      tell(isLeft ? 'fullLeft' : 'fullRight');
      translateX.value = withSpring(0, SPRING_CONFIG);
    });
    return;
  }
  const stays = decision === 'open' && (!isLeft || sides.canRevealLeft);
  translateX.value = withSpring(stays ? openWidth * direction : 0, SPRING_CONFIG);
  tell(stays ? 'opened' : 'closed');
}

/** A finger that has rested this long before it lifts counts as still, though browsers report its former speed. */
const RESTING_MS = 60;
const NO_ROW = -1;

/** The events that a row gets from its gesture. */
export interface SwipeNews {
  touched: () => void;
  dragStart: () => void;
  dragEnd: () => void;
  opened: () => void;
  closed: () => void;
  /** The user has dragged the row all the way, beginning at its left or right side. */
  fullLeft: () => void;
  fullRight: () => void;
}

type PanEvent = PanGestureHandlerEventPayload;

/**
 * Moves rows with the finger. Each row has its own gesture object, so that the phone finds the row under the finger,
 * but all rows share the handlers and the state below: a row costs next to nothing until it is touched. The handlers
 * run on the animation thread, know rows by the tags of their gestures, and report to React only what has happened.
 */
export function createSwipeGestures(selectionMode: SharedValue<boolean>) {
  const listeners = new Map<number, SwipeNews>();
  const tell = (row: number, news: keyof SwipeNews) => listeners.get(row)?.[news]();

  /**
   * The left and right edges of the rows in the window, and the width of the zone at each end in which a drag can
   * begin.
   */
  const area = makeMutable({ left: 0, right: 0, startZone: 0 });
  const rows = makeMutable(new Map<number, MovableRow>());
  /** The latest touch: where it began, and the row's position at that time. */
  const touch = makeMutable({ tag: NO_ROW, x: 0, y: 0, translateX: 0 });
  const fingerX = makeMutable(0);
  const movedAt = makeMutable(0);
  const isDragged = makeMutable(false);
  /** The row's largest distance from its closed position during this touch. */
  const furthest = makeMutable(0);
  /** The speed of a finger that has lifted before React had created the row's position. */
  const leftSpeed = makeMutable<number | null>(null);

  const follow = (row: MovableRow) => {
    'worklet';
    dragRow(row, touch.value.translateX + fingerX.value - touch.value.x);
    furthest.value = Math.max(furthest.value, Math.abs(row.translateX.value));
  };

  const release = (tag: number, row: MovableRow, velocityX: number) => {
    'worklet';
    const drag = { from: touch.value.translateX, furthest: furthest.value, velocityX };
    releaseRow(row, drag, (end) => scheduleOnRN(tell, tag, end));
  };

  const letGo = (tag: number, velocityX: number) => {
    'worklet';
    if (touch.value.tag !== tag) return;
    const row = rows.value.get(tag);
    if (!row) leftSpeed.value ??= velocityX;
    else if (row.isHeld.value) release(tag, row, velocityX);
  };

  const onTouchesDown = (event: GestureTouchEvent, manager: GestureStateManager) => {
    'worklet';
    const finger = event.changedTouches[0];
    if (!finger || event.numberOfTouches > 1) return;
    const { absoluteX: x, absoluteY: y } = finger;
    const row = rows.value.get(event.handlerTag);
    const translateX = row ? row.translateX.value : 0;
    const isInZone = Math.min(x - area.value.left, area.value.right - x) <= area.value.startZone;
    const hasOther = touch.value.tag !== event.handlerTag && rows.value.get(touch.value.tag)?.isHeld.value;
    if (selectionMode.value || hasOther || !(isInZone || translateX !== 0)) {
      manager.fail();
      return;
    }
    if (row) {
      cancelAnimation(row.translateX);
      row.isHeld.value = true;
    }
    touch.value = { tag: event.handlerTag, x, y, translateX };
    fingerX.value = x;
    isDragged.value = false;
    furthest.value = 0;
    leftSpeed.value = null;
    scheduleOnRN(tell, event.handlerTag, 'touched');
  };

  const onTouchesMove = (event: GestureTouchEvent, manager: GestureStateManager) => {
    'worklet';
    const finger = event.changedTouches[0] ?? event.allTouches[0];
    if (!finger || isDragged.value || touch.value.tag !== event.handlerTag) return;
    const { x, y } = touch.value;
    const intent = getSwipeGestureIntent(finger.absoluteX - x, finger.absoluteY - y);
    if (intent === 'activate') manager.activate();
    else if (intent === 'fail') manager.fail();
  };

  const onStart = ({ handlerTag }: GestureStateChangeEvent<PanEvent>) => {
    'worklet';
    isDragged.value = true;
    scheduleOnRN(tell, handlerTag, 'dragStart');
  };

  const onUpdate = ({ handlerTag, absoluteX }: GestureUpdateEvent<PanEvent>) => {
    'worklet';
    if (touch.value.tag !== handlerTag) return;
    movedAt.value = Date.now();
    fingerX.value = absoluteX;
    // The row's view may have been reused for another message during the drag.
    const row = rows.value.get(handlerTag);
    if (row?.isHeld.value) follow(row);
  };

  const onEnd = ({ handlerTag, velocityX }: GestureStateChangeEvent<PanEvent>) => {
    'worklet';
    letGo(handlerTag, Date.now() - movedAt.value > RESTING_MS ? 0 : velocityX);
  };

  const onFinalize = ({ handlerTag }: GestureStateChangeEvent<PanEvent>) => {
    'worklet';
    letGo(handlerTag, 0);
    if (touch.value.tag !== handlerTag || !isDragged.value) return;
    isDragged.value = false;
    scheduleOnRN(tell, handlerTag, 'dragEnd');
  };

  /**
   * Adds a row that the user touches for the first time. The finger has moved on meanwhile, and the row catches up with
   * it.
   */
  const join = (tag: number, row: MovableRow) => {
    'worklet';
    const isNew = !rows.value.has(tag);
    rows.value.set(tag, row);
    if (!isNew || touch.value.tag !== tag) return;
    row.isHeld.value = true;
    follow(row);
    if (leftSpeed.value !== null) release(tag, row, leftSpeed.value);
  };
  const leave = (tag: number) => {
    'worklet';
    rows.value.delete(tag);
  };

  return {
    selectionMode,
    create: (): PanGesture =>
      Gesture.Pan()
        .manualActivation(true)
        .maxPointers(1)
        .onTouchesDown(onTouchesDown)
        .onTouchesMove(onTouchesMove)
        .onStart(onStart)
        .onUpdate(onUpdate)
        .onEnd(onEnd)
        .onFinalize(onFinalize),
    /** Call it when the gesture has its tag. The returned function removes the listener. */
    listen({ handlerTag }: PanGesture, listener: SwipeNews): () => void {
      listeners.set(handlerTag, listener);
      return () => {
        listeners.delete(handlerTag);
        scheduleOnUI(leave, handlerTag);
      };
    },
    /** Gives the row's gesture the position that it moves. A touch that is already under way moves it, too. */
    move({ handlerTag }: PanGesture, motion: RowMotion, sides: RowSides): void {
      scheduleOnUI(join, handlerTag, { ...motion, sides });
    },
    setArea(left: number, width: number): void {
      area.value = { left, right: left + width, startZone: getStartZone(width) };
    },
  };
}

/** The gestures that all rows of a screen share. */
export interface SwipeGestures extends ReturnType<typeof createSwipeGestures> {
  rowWidth: number;
}

export function useSwipeGestures(selectionMode: SharedValue<boolean>): SwipeGestures {
  const { left } = useSafeAreaInsets();
  const rowWidth = useContentWidth();
  const [gestures] = useState(() => createSwipeGestures(selectionMode));
  useLayoutEffect(() => gestures.setArea(left, rowWidth), [gestures, left, rowWidth]);
  return useMemo(() => ({ ...gestures, rowWidth }), [gestures, rowWidth]);
}
