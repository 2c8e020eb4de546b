import { useEffect, useInsertionEffect, useMemo, useRef, useState } from 'react';
import { useSharedValue } from 'react-native-reanimated';
import { getRowKey } from '../list/emailItems';
import type { GestureGuard } from '../pager/gestureGuard';
import type { EmailListItem } from '../rows/emailListItem';
import type { ListOnScreen, RowKey } from '../types';

const NOTHING: readonly RowKey[] = [];

/** Rows that have left the list, by whosever hand, are selected no longer. */
function keepListed(selection: readonly RowKey[], items: readonly EmailListItem[]): readonly RowKey[] {
  if (selection.length === 0) return selection;
  const listed = new Set(items.map(getRowKey));
  return selection.every((key) => listed.has(key)) ? selection : selection.filter((key) => listed.has(key));
}

interface ListOnScreenOptions {
  items: readonly EmailListItem[];
  guard: GestureGuard;
}

/** The committed folder's rows and which of them are selected, for whatever acts on them later. */
export function useListOnScreen({ items, guard }: ListOnScreenOptions) {
  const [selection, setSelection] = useState(NOTHING);
  const listedSelection = useMemo(() => keepListed(selection, items), [selection, items]);
  if (listedSelection !== selection) setSelection(listedSelection);
  const selectionMode = useSharedValue(false);
  const latest = useRef({ items, selection });
  useInsertionEffect(() => {
    latest.current = { items, selection: keepListed(latest.current.selection, items) };
  }, [items]);

  const screen = useMemo<ListOnScreen>(
    () => ({
      getItems: () => latest.current.items,
      getItem: (key) => latest.current.items.find((item) => getRowKey(item) === key),
      getSelection: () => latest.current.selection,
      setSelection: (keys) => {
        latest.current.selection = keys;
        setSelection(keys);
      },
      isTapGuarded: guard.isSet,
    }),
    [guard],
  );

  const isSelecting = selection.length > 0;
  useEffect(() => {
    selectionMode.value = isSelecting;
  }, [isSelecting, selectionMode]);

  return {
    screen,
    selection: useMemo<ReadonlySet<RowKey>>(() => new Set(selection), [selection]),
    selectionMode,
  };
}
