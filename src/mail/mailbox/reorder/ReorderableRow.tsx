/*
 * Places one row by a transform and gives the caller's view the pan gesture that drags it. While
 * dragged, the row follows the shared `activeTop`; otherwise it springs to its slot when `order`
 * changes, without waiting for React to draw it again. The gesture reports to the drag that all
 * rows share, and that drag moves the other rows by changing `order`.
 */
import { memo, type ReactNode, useMemo } from 'react';
import { StyleSheet } from 'react-native';
import { Gesture } from 'react-native-gesture-handler';
import Animated, {
  type SharedValue,
  useAnimatedReaction,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
} from 'react-native-reanimated';
import type { ReorderableItem, ReorderableRowState } from './types';
import type { ListDrag } from './useListDrag';

const SETTLE_SPRING = { damping: 26, mass: 0.7, stiffness: 320, overshootClamping: true };
const ACTIVE_SCALE = 1.03;

interface ReorderableRowProps<Item> extends Omit<ReorderableRowState<Item>, 'dragGesture'> {
  rowHeight: number;
  isReorderable: boolean;
  order: SharedValue<string[]>;
  drag: ListDrag;
  renderRow: (row: ReorderableRowState<Item>) => ReactNode;
}

function DraggableRow<Item extends ReorderableItem>({
  rowHeight,
  isReorderable,
  order,
  drag,
  renderRow,
  ...row
}: ReorderableRowProps<Item>) {
  const { item, isActive, position } = row;
  const { id } = item;
  const { activeId, activeTop } = drag;
  const restingTop = useSharedValue(position * rowHeight);
  const scale = useSharedValue(1);

  // Null stands for the dragged row, so the start and the end of a drag both count as a change and
  // spring the scale to 1.03 and back. A row in slot 2 with a height of 48 comes to rest at 96.
  useAnimatedReaction(
    () => (activeId.value === id ? null : Math.max(0, order.value.indexOf(id))),
    (slot, before) => {
      if (slot === before) return;
      scale.value = withSpring(slot === null ? ACTIVE_SCALE : 1, SETTLE_SPRING);
      if (slot !== null) restingTop.value = withSpring(slot * rowHeight, SETTLE_SPRING);
    },
  );
  const place = useAnimatedStyle(() => {
    const top = activeId.value === id ? activeTop.value : restingTop.value;
    return { transform: [{ translateY: top }, { scale: scale.value }] };
  });

  const dragGesture = useMemo(
    () =>
      Gesture.Pan()
        .enabled(isReorderable)
        .minDistance(2)
        .onStart(({ absoluteY }) => drag.start(id, absoluteY))
        .onUpdate(({ translationY, absoluteY }) => drag.move(translationY, absoluteY))
        .onEnd(({ translationY, absoluteY }) => {
          // The last finger position has to count before `drag.end` clears `activeId`, since a
          // move no longer places the row after that.
          drag.move(translationY, absoluteY);
          // The row springs from here to its slot.
          restingTop.value = drag.activeTop.value;
          drag.end();
        }),
    [isReorderable, drag, id, restingTop],
  );
  return (
    <Animated.View style={[styles.row, { height: rowHeight }, isActive && styles.raised, place]}>
      {renderRow({ ...row, dragGesture })}
    </Animated.View>
  );
}

/** Memoized: when a drag begins or ends, only the dragged row is drawn again. */
export const ReorderableRow = memo(DraggableRow) as typeof DraggableRow;

/**
 * All rows start at the top of the box, and only the transform sets them apart.
 */
const styles = StyleSheet.create({
  row: { position: 'absolute', top: 0, left: 0, right: 0 },
  raised: { zIndex: 10, elevation: 6, boxShadow: '0 4px 10px rgba(0, 0, 0, 0.12)' },
});
