/*
 * Lays out a short list in rows of fixed height and keeps its order twice: in React state, and in
 * a shared value that the animation thread changes during a drag. A drag touches only the shared
 * value until it ends; then the final order enters the state and goes to the caller. A step
 * changes both. When the items, the reset token or the permission to reorder change, a layout
 * effect brings both copies into line before the screen is painted.
 */
import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { useStableCallback } from '@/ui/hooks';
import { ReorderableRow } from './ReorderableRow';
import { moveToSlot, putInOrder } from './reorderMotion';
import type { ReorderableItem, ReorderableRowState, SurroundingScroll } from './types';
import { useListDrag } from './useListDrag';

interface ReorderableListProps<Item> {
  items: readonly Item[];
  rowHeight: number;
  isReorderable: boolean;
  renderRow: (row: ReorderableRowState<Item>) => ReactNode;
  /** Called once for each drag or step, with all ids in their new order. */
  onOrderChange: (ids: string[]) => void;
  onActiveChange?: (isActive: boolean) => void;
  /** A new value restores the order of `items`. */
  orderResetToken?: number;
  scroll: SurroundingScroll;
}

/** A short list whose rows the user can drag to other places. The caller keeps the new order. */
export function ReorderableList<Item extends ReorderableItem>({
  items,
  rowHeight,
  isReorderable,
  renderRow,
  onOrderChange,
  onActiveChange,
  orderResetToken = 0,
  scroll,
}: ReorderableListProps<Item>) {
  const box = useRef<View>(null);
  const [ids, setIds] = useState(() => items.map(({ id }) => id));
  const [activeId, setActiveId] = useState<string | null>(null);
  const order = useSharedValue(ids);

  const { drag, autoScroll, endDrag } = useListDrag({
    order,
    rowHeight,
    scroll,
    onStart: useStableCallback((id: string) => {
      setActiveId(id);
      autoScroll.setActive(true);
      onActiveChange?.(true);
    }),
    onEnd: useStableCallback((next: string[]) => {
      autoScroll.setActive(false);
      setActiveId(null);
      onActiveChange?.(false);
      // The drag has already written this order to the shared value, so only the state has to
      // follow.
      setIds(next);
      onOrderChange(next);
    }),
  });

  // Turns false when the dragged item disappears or reordering is switched off during a drag. The
  // drag is then ended from here, which still reports an order through `onEnd`.
  const isHeld = activeId === null || (isReorderable && items.some(({ id }) => id === activeId));
  useEffect(() => {
    if (!isHeld) endDrag();
  }, [isHeld, endDrag]);

  const resetToken = useRef(orderResetToken);
  useLayoutEffect(() => {
    // The user's order is kept while reordering is on, also when items are added or removed meanwhile.
    const isKept = isReorderable && resetToken.current === orderResetToken;
    resetToken.current = orderResetToken;
    const next = (isKept ? putInOrder(items, ids) : items).map(({ id }) => id);
    // `ids` is a dependency of this effect. Without this check each run would set a new array and
    // so start the next run, without end.
    if (next.length === ids.length && next.every((id, slot) => id === ids[slot])) return;
    order.value = next;
    setIds(next);
  }, [items, ids, order, isReorderable, orderResetToken]);

  /** Scrolls just far enough to show the row in this slot. */
  const showSlot = (slot: number) =>
    box.current?.measureInWindow((_x, y) => {
      // With `top` at 100, the box at 40 and rows of 48, slot 0 lies 60 too high and the list
      // scrolls back by 60. A row wholly in sight gives 0 and nothing moves.
      const above = scroll.top - (y + slot * rowHeight);
      const below = y + (slot + 1) * rowHeight - scroll.bottom;
      const way = above > 0 ? -above : Math.max(0, below);
      if (way !== 0) scroll.ref.current?.scrollTo({ y: scroll.y.value + way, animated: true });
    });
  const step = useStableCallback((id: string, slots: number) => {
    const slot = ids.indexOf(id) + slots;
    if (slot < 0 || slot >= ids.length) return;
    const next = moveToSlot(ids, id, slot);
    order.value = next;
    setIds(next);
    onOrderChange(next);
    showSlot(slot);
  });

  const slots = new Map(ids.map((id, slot) => [id, slot]));
  return (
    <View ref={box} style={{ height: items.length * rowHeight }}>
      {items.map((item) => (
        <ReorderableRow
          key={item.id}
          item={item}
          position={slots.get(item.id) ?? 0}
          isActive={item.id === activeId}
          isReorderable={isReorderable}
          rowHeight={rowHeight}
          order={order}
          drag={drag}
          renderRow={renderRow}
          onStep={step}
        />
      ))}
    </View>
  );
}
