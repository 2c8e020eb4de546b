import type { RowKey } from '../rows/emailListItem';
import { MAX_SELECTION_COUNT } from '../rows/listOptions';

export interface SelectionChange {
  selection: RowKey[];
  /** There was more to select than can be selected at once. */
  isOverLimit: boolean;
}

export function toggleInSelection(selection: readonly RowKey[], key: RowKey): SelectionChange {
  if (selection.includes(key)) {
    return { selection: selection.filter((other) => other !== key), isOverLimit: false };
  }
  const isOverLimit = selection.length >= MAX_SELECTION_COUNT;
  return { selection: isOverLimit ? [...selection] : [...selection, key], isOverLimit };
}

/** Selects the first rows of the list, or none when that many are selected already. */
export function toggleAll(selection: readonly RowKey[], listed: readonly RowKey[]): SelectionChange {
  const first = listed.slice(0, MAX_SELECTION_COUNT);
  if (selection.length === first.length) return { selection: [], isOverLimit: false };
  return { selection: first, isOverLimit: listed.length > MAX_SELECTION_COUNT };
}
