import { useIsFocused } from '@react-navigation/native';
import { FlashList, type FlashListProps } from '@shopify/flash-list';
import { memo, type ReactElement, type RefObject, useLayoutEffect } from 'react';
import { View, type ViewProps } from 'react-native';

/** A list that draws only the rows in sight. While it scrolls, it reuses their views for other rows. */
export function LongList<Item>(props: FlashListProps<Item>) {
  return <List {...props} isInSight={useIsFocused()} />;
}

interface ListProps<Item> extends FlashListProps<Item> {
  isInSight: boolean;
}

/**
 * Below another screen, rows have no height. A list that changed there would measure them and lose its place, so it
 * changes when it is in sight again.
 */
const List = memo(
  ({ isInSight: _, ...props }: ListProps<unknown>) => <FlashList {...props} CellRendererComponent={Row} />,
  (_, { isInSight }) => !isInSight,
) as <Item>(props: ListProps<Item>) => ReactElement;

interface RowProps extends ViewProps {
  index: number;
  ref: RefObject<View | null>;
}

/**
 * Keyboards and screen readers follow the order of the page, not of the screen. So when a view gets another row, it
 * moves to that row's place in the page.
 */
function Row({ index, ref, ...view }: RowProps) {
  useLayoutEffect(() => {
    const row = ref.current as unknown as Element;
    takePlace(row, index);
    return () => void places.delete(row);
  }, [index, ref]);
  return <View ref={ref} {...view} />;
}

/** By element: the number of its row. Missing for elements that are about to move. */
const places = new WeakMap<Element, number>();

function takePlace(row: Element, place: number): void {
  const list = row.parentElement!;
  const rows = Array.from(list.children);
  const now = rows.indexOf(row);
  const isInOrder = rows.every((other, at) => !places.has(other) || places.get(other)! < place === at < now);
  // Moved only when needed: an element that moves loses the focus.
  if (!isInOrder) list.insertBefore(row, rows.find((other) => places.get(other)! > place) ?? null);
  places.set(row, place);
}
