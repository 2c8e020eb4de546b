import { FlashList, type FlashListProps } from '@shopify/flash-list';
import { type RefObject, useLayoutEffect } from 'react';
import { View, type ViewProps } from 'react-native';

/** A list that draws only the rows in sight, and gives their views to other rows as it scrolls. */
export function LongList<Item>(props: FlashListProps<Item>) {
  return <FlashList {...props} CellRendererComponent={Row} />;
}

interface RowProps extends ViewProps {
  index: number;
  ref: RefObject<View | null>;
}

/** Keyboards and screen readers follow the page, not the screen: a view that gets another row must move in the page too. */
function Row({ index, ref, ...view }: RowProps) {
  useLayoutEffect(() => {
    const row = ref.current as unknown as Element;
    takePlace(row, index);
    return () => void places.delete(row);
  }, [index, ref]);
  return <View ref={ref} {...view} />;
}

/** Of the rows that stand where they belong. Those that are about to move have none. */
const places = new WeakMap<Element, number>();

function takePlace(row: Element, place: number): void {
  const list = row.parentElement!;
  const rows = Array.from(list.children);
  const now = rows.indexOf(row);
  const isInOrder = rows.every((other, at) => !places.has(other) || places.get(other)! < place === at < now);
  // A row that moves loses the focus.
  if (!isInOrder) list.insertBefore(row, rows.find((other) => places.get(other)! > place) ?? null);
  places.set(row, place);
}
