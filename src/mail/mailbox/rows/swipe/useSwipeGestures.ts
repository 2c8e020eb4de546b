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
import { getStartZone, type SwipeSides } from './swipeSides';

export const SPRING_CONFIG = { damping: 34, stiffness: 320, mass: 1 };
const COMMIT_TIMING_CONFIG = { duration: 180, easing: Easing.out(Easing.cubic) };

/** What moves a row on the animation thread. Only rows that somebody has touched have it. */
export interface RowMotion {
  /** Positive to the right. */
  translateX: SharedValue<number>;
  cornerRadius: SharedValue<number>;
  /** By a finger. */
  isHeld: SharedValue<boolean>;
}

interface MovableRow extends RowMotion {
  sides: SwipeSides;
}

export const createRowMotion = (): RowMotion => ({
  translateX: makeMutable(0),
  cornerRadius: makeMutable(0),
  isHeld: makeMutable(false),
});

/** Puts the row to rest at once. A drag that is still under way moves it no more. */
export function resetRowMotion({ translateX, isHeld }: RowMotion): void {
  isHeld.value = false;
  translateX.value = 0;
}

export function springRowBack({ translateX }: RowMotion): void {
  translateX.value = withSpring(0, SPRING_CONFIG);
}

/** Takes the row where the finger has it, and less than that once it is ready to act. */
function dragRow({ translateX, sides }: MovableRow, x: number): void {
  'worklet';
  if (x <= 0) translateX.value = -applyPostArmResistance(-x, sides.rightArm);
  else translateX.value = sides.canRevealLeft ? applyPostArmResistance(x, sides.leftArm) : 0;
}

/** What a touch has done to a row by the time it lets go. */
interface Drag {
  /** Where the row was before. */
  from: number;
  /** How far it was carried to either side. */
  furthest: number;
  velocityX: number;
}

/** What comes of a row that was let go. The last two when it has gone all the way, off its left or its right side. */
type RowEnd = 'opened' | 'closed' | 'fullLeft' | 'fullRight';

/** The row goes on by itself: back, to where its actions lie open, or all the way. */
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
      // Whatever stopped the row on its way, a touch or another row, has spared it the action.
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

/** A finger that has rested this long throws nothing, though browsers still report how fast it came. */
const RESTING_MS = 60;
const NO_ROW = -1;

/** What a row hears of its touches. */
export interface SwipeNews {
  touched: () => void;
  dragStart: () => void;
  dragEnd: () => void;
  opened: () => void;
  closed: () => void;
  /** The finger has carried the row all the way, off its left or its right side. */
  fullLeft: () => void;
  fullRight: () => void;
}

type PanEvent = PanGestureHandlerEventPayload;

/**
 * Moves rows with the finger. Each row has a gesture of its own, so that the phone itself finds the row under the finger,
 * but they share all that they do: a row costs next to nothing until it is touched. Everything runs on the animation thread,
 * which only says what has come of it; rows go by the tags of their gestures there.
 */
export function createSwipeGestures(selectionMode: SharedValue<boolean>) {
  const listeners = new Map<number, SwipeNews>();
  const tell = (row: number, news: keyof SwipeNews) => listeners.get(row)?.[news]();

  /** Where rows begin and end in the window, and how far from there a row at rest can be taken. */
  const area = makeMutable({ left: 0, right: 0, startZone: 0 });
  const rows = makeMutable(new Map<number, MovableRow>());
  /** The newest touch: where it began, and where the row was then. */
  const touch = makeMutable({ tag: NO_ROW, x: 0, y: 0, translateX: 0 });
  const fingerX = makeMutable(0);
  const movedAt = makeMutable(0);
  const isDragged = makeMutable(false);
  /** How far the touch has carried the row to either side. */
  const furthest = makeMutable(0);
  /** With which the finger left a row that could not move yet. */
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
    // The list may have given the row another message under the finger.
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

  /** A row that was touched for the first time catches up with the finger, which has not waited for it. */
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
    /** From the moment at which the gesture has its tag. Returns the end of it. */
    listen({ handlerTag }: PanGesture, listener: SwipeNews): () => void {
      listeners.set(handlerTag, listener);
      return () => {
        listeners.delete(handlerTag);
        scheduleOnUI(leave, handlerTag);
      };
    },
    /** Lets the touch that the row's gesture has taken move it, and those that follow. */
    move({ handlerTag }: PanGesture, motion: RowMotion, sides: SwipeSides): void {
      scheduleOnUI(join, handlerTag, { ...motion, sides });
    },
    setArea(left: number, width: number): void {
      area.value = { left, right: left + width, startZone: getStartZone(width) };
    },
  };
}

/** What the rows of a screen are dragged with. */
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
