import type { MessageRow } from '@/mail/records';
import type { StoreAccess } from '@/store/state';

/**
 * What the user has asked for and the service has yet to confirm, or even to hear of. Whatever is read meanwhile shows it as
 * done. The writer of mail keeps the wishes; here is where readings find them.
 */

/** Of read marks and stars. Messages of which nothing is wished come back as the very same objects. */
export interface WishedFlags {
  /** A row of a list speaks for its whole thread. */
  showInList: (row: MessageRow) => MessageRow;
  /** A message speaks for itself. */
  showOnMessage: <Message extends MessageRow>(message: Message) => Message;
}

/** Messages that the user has sent away. */
export interface Departure {
  isAway: (row: Pick<MessageRow, 'mailbox' | 'id'>) => boolean;
  /** The folder that they go to; none when they are deleted. */
  to?: string;
}

interface Wishes {
  flags: WishedFlags;
  departures: Set<Departure>;
}

type Store = Pick<StoreAccess, 'getState'>;

const wishesByStore = new WeakMap<StoreAccess['getState'], Wishes>();

function getWishes({ getState }: Store): Wishes {
  const known = wishesByStore.get(getState);
  if (known) return known;
  const wishes: Wishes = {
    flags: { showInList: (row) => row, showOnMessage: (message) => message },
    departures: new Set(),
  };
  wishesByStore.set(getState, wishes);
  return wishes;
}

export function connectWishedFlags(store: Store, flags: WishedFlags): void {
  getWishes(store).flags = flags;
}

export const getWishedFlags = (store: Store): WishedFlags => getWishes(store).flags;

/** Returns the end of it. */
export function noteDeparture(store: Store, departure: Departure): () => void {
  const { departures } = getWishes(store);
  departures.add(departure);
  return () => departures.delete(departure);
}

const findDeparture = (store: Store, row: Pick<MessageRow, 'mailbox' | 'id'>) =>
  [...getWishes(store).departures].find(({ isAway }) => isAway(row));

/** The user has sent the message away, and the service has yet to do it. */
export const isLeaving = (store: Store, row: Pick<MessageRow, 'mailbox' | 'id'>): boolean =>
  findDeparture(store, row) !== undefined;

export const showWishesInList = (store: Store, rows: readonly MessageRow[]): MessageRow[] =>
  rows.filter((row) => !findDeparture(store, row)).map(getWishedFlags(store).showInList);

/** A thread goes on showing what was moved, in its new folder. */
export const showWishesInThread = (store: Store, rows: readonly MessageRow[]): MessageRow[] =>
  rows
    .flatMap((row) => {
      const departure = findDeparture(store, row);
      if (!departure) return row;
      return departure.to === undefined ? [] : { ...row, mailbox: departure.to };
    })
    .map(getWishedFlags(store).showOnMessage);
