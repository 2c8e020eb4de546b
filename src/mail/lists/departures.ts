import type { StoreAccess } from '@/store/state';
import type { MessageRow } from './types';

type Test = (row: Pick<MessageRow, 'mailbox' | 'id'>) => boolean;

const departures = new WeakMap<StoreAccess['getState'], Set<Test>>();

/**
 * Keeps messages out of every list that is read from now on: the user has sent them away, and the service still lists them
 * until it hears of that. Returns the end of it.
 */
export function hideFromLists({ getState }: StoreAccess, isHidden: Test): () => void {
  const hidden = departures.get(getState) ?? new Set();
  departures.set(getState, hidden);
  hidden.add(isHidden);
  return () => hidden.delete(isHidden);
}

export function isHiddenFromLists({ getState }: Pick<StoreAccess, 'getState'>): Test {
  const hidden = [...(departures.get(getState) ?? [])];
  return (row) => hidden.some((isHidden) => isHidden(row));
}
