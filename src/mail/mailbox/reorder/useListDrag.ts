import { useCallback, useMemo } from 'react';
import { type SharedValue, scrollTo, useFrameCallback, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN, scheduleOnUI } from 'react-native-worklets';
import { getNextScroll, getSlotAt, moveToSlot } from './reorderMotion';
import type { SurroundingScroll } from './types';

interface ListDragOptions {
  order: SharedValue<string[]>;
  rowHeight: number;
  scroll: SurroundingScroll;
  /** Both are called from the animation thread, once for each drag. */
  onStart: (id: string) => void;
  onEnd: (order: string[]) => void;
}

/** The drag that all rows share. Its functions run on the animation thread. */
export interface ListDrag {
  activeId: SharedValue<string | null>;
  /** The position of the dragged row. */
  activeTop: SharedValue<number>;
  start: (id: string, fingerY: number) => void;
  move: (translationY: number, fingerY: number) => void;
  /** Ends the drag. Further calls do nothing. */
  end: () => void;
}

export function useListDrag({ order, rowHeight, scroll, onStart, onEnd }: ListDragOptions) {
  const activeId = useSharedValue<string | null>(null);
  const activeTop = useSharedValue(0);
  /** The dragged row's position without the movement of the finger and without scrolling. */
  const restingTop = useSharedValue(0);
  const translation = useSharedValue(0);
  const finger = useSharedValue(0);
  const { ref, y, end, top, bottom } = scroll;

  const place = useCallback(() => {
    'worklet';
    const id = activeId.value;
    if (id === null) return;
    activeTop.value = restingTop.value + translation.value + y.value;
    const slot = getSlotAt(activeTop.value, rowHeight, order.value.length);
    if (order.value.indexOf(id) !== slot) order.value = moveToSlot(order.value, id, slot);
  }, [activeId, activeTop, restingTop, translation, y, order, rowHeight]);

  // While the list scrolls by itself, rows move past a resting finger.
  const autoScroll = useFrameCallback(
    useCallback(() => {
      'worklet';
      if (activeId.value === null) return;
      const next = getNextScroll(y.value, finger.value, { top, bottom, end: end.value });
      if (next !== y.value) scrollTo(ref, 0, next, false);
      place();
    }, [activeId, y, finger, top, bottom, end, ref, place]),
    false,
  );

  const drag = useMemo<ListDrag>(
    () => ({
      activeId,
      activeTop,
      start(id, fingerY) {
        'worklet';
        const rowTop = Math.max(0, order.value.indexOf(id)) * rowHeight;
        restingTop.value = rowTop - y.value;
        translation.value = 0;
        finger.value = fingerY;
        activeTop.value = rowTop;
        activeId.value = id;
        scheduleOnRN(onStart, id);
      },
      move(translationY, fingerY) {
        'worklet';
        translation.value = translationY;
        finger.value = fingerY;
        place();
      },
      end() {
        'worklet';
        if (activeId.value === null) return;
        activeId.value = null;
        scheduleOnRN(onEnd, order.value);
      },
    }),
    [activeId, activeTop, restingTop, translation, finger, y, order, rowHeight, place, onStart, onEnd],
  );
  /** For a row that is removed during its drag: its gesture is removed with it and reports no end. */
  const endDrag = useCallback(() => scheduleOnUI(drag.end), [drag]);
  return { drag, autoScroll, endDrag };
}
