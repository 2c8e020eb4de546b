/*
 * Holds the selected row keys and drops those whose rows have left the list. State drives the
 * drawing, while a ref beside it lets actions read the latest rows and keys without being
 * recreated.
 */
import { useInsertionEffect, useMemo, useRef, useState } from 'react';
import type { ListOnScreen } from '../actions/types';
import type { GestureGuard } from '../pager/gestureGuard';
import { type EmailListItem, getRowKey, type RowKey } from '../rows/emailListItem';

const NOTHING: readonly RowKey[] = [];

/** Removes rows from the selection that are no longer in the list. */
function keepListed(selection: readonly RowKey[], items: readonly EmailListItem[]): readonly RowKey[] {
  if (selection.length === 0) return selection;
  const listed = new Set(items.map(getRowKey));
  // Returns the same array when nothing is missing. The comparison during render depends on it:
  // [a, b, c] with rows a and c becomes [a, c], and the next pass returns that array itself and
  // ends the updates.
  return selection.every((key) => listed.has(key)) ? selection : selection.filter((key) => listed.has(key));
}

/** Gives the list's actions access to the current rows and selection. */
export function useListOnScreen(items: readonly EmailListItem[], guard: GestureGuard) {
  const [selection, setSelection] = useState(NOTHING);
  const listedSelection = useMemo(() => keepListed(selection, items), [selection, items]);
  if (listedSelection !== selection) setSelection(listedSelection);
  const latest = useRef({ items, selection });
  // Starts from the ref's selection, which may be newer than the rendered one.
  useInsertionEffect(() => {
    latest.current = { items, selection: keepListed(latest.current.selection, items) };
  }, [items]);

  const screen = useMemo<ListOnScreen>(
    () => ({
      getItems: () => latest.current.items,
      getItem: (key) => latest.current.items.find((item) => getRowKey(item) === key),
      getSelection: () => latest.current.selection,
      // The ref is written first, so `getSelection` right after this call returns the new keys
      // before any render.
      setSelection: (keys) => {
        latest.current.selection = keys;
        setSelection(keys);
      },
      isTapGuarded: guard.isSet,
    }),
    [guard],
  );
  return { screen, selection: useMemo<ReadonlySet<RowKey>>(() => new Set(selection), [selection]) };
}
