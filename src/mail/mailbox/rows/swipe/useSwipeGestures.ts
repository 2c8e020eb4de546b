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
import { cancelAnimation, makeMutable, type SharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN, scheduleOnUI } from 'react-native-worklets';
import { useContentWidth } from '@/ui/hooks';
import { getSwipeGestureIntent } from '@/ui/swipe/swipeMotion';
import { dragRow, type MovableRow, type RowMotion, releaseRow } from './rowMotion';
import { getStartZone, type SwipeSides } from './swipeSides';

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
