import type { StoreAccess } from '@/store/state';
import type { MessageRow } from './types';

/** Messages that the user has sent away, and that the service still has in their place until it hears of that. */
export interface Departure {
  isAway: (row: Pick<MessageRow, 'mailbox' | 'id'>) => boolean;
  /** The folder that they go to; none when they are deleted. */
  to?: string;
}

type Store = Pick<StoreAccess, 'getState'>;

const departures = new WeakMap<StoreAccess['getState'], Set<Departure>>();

/** Whatever is read from now on shows them as gone. Returns the end of it. */
export function noteDeparture({ getState }: Store, departure: Departure): () => void {
  const known = departures.get(getState) ?? new Set();
  departures.set(getState, known);
  known.add(departure);
  return () => known.delete(departure);
}

const findDeparture = ({ getState }: Store, row: MessageRow) =>
  [...(departures.get(getState) ?? [])].find(({ isAway }) => isAway(row));

export const isListed = (store: Store, row: MessageRow): boolean => !findDeparture(store, row);

/** A thread goes on showing what was moved, in its new folder. */
export function showInThread(store: Store, row: MessageRow): MessageRow[] {
  const departure = findDeparture(store, row);
  if (!departure) return [row];
  return departure.to === undefined ? [] : [{ ...row, mailbox: departure.to }];
}
