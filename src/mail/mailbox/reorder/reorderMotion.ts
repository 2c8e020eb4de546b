import type { ReorderableItem } from './types';

/** Positions and order of rows that the user drags to other places. */

/** When the finger is this near to an edge of the visible area, the list scrolls. */
const EDGE_ZONE = 90;
const SCROLL_STEP = 9;

/** Items that `order` doesn't name follow at the end in their former order. Ids without an item are ignored. */
export function putInOrder<Item extends ReorderableItem>(
  items: readonly Item[],
  order: readonly string[],
): Item[] {
  const byId = new Map(items.map((item) => [item.id, item]));
  const named = new Set(order);
  return [...order.flatMap((id) => byId.get(id) ?? []), ...items.filter(({ id }) => !named.has(id))];
}

export function moveToSlot(order: readonly string[], id: string, slot: number): string[] {
  'worklet';
  const others = order.filter((other) => other !== id);
  others.splice(slot, 0, id);
  return others;
}

/** The slot nearest to a row whose top is at `offset`. */
export function getSlotAt(offset: number, rowHeight: number, count: number): number {
  'worklet';
  return Math.max(0, Math.min(Math.round(offset / rowHeight), count - 1));
}

interface ScrollArea {
  /** The visible area, in window coordinates. */
  top: number;
  bottom: number;
  /** The largest scroll offset. */
  end: number;
}

/** The scroll offset for the next frame, with the finger at `fingerY`. */
export function getNextScroll(scrollY: number, fingerY: number, { top, bottom, end }: ScrollArea): number {
  'worklet';
  let step = 0;
  if (fingerY < top + EDGE_ZONE) step = -SCROLL_STEP;
  else if (fingerY > bottom - EDGE_ZONE) step = SCROLL_STEP;
  return step === 0 || end <= 0 ? scrollY : Math.max(0, Math.min(scrollY + step, end));
}
