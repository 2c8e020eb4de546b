import type { MessageRow } from '@/mail/records';
import type { StoreAccess } from '@/store/state';

/**
 * Changes that the user has made and the service has not confirmed yet, or not even received. Lists and messages that
 * are read meanwhile show them as made. `mail/changes` writes these records; the requests for mail read them.
 */

/** The changed read marks and stars. A message without such a change comes back as the same object. */
export interface WishedFlags {
  /** For a row of a list, which shows the flags of its whole thread. */
  showInList: (row: MessageRow) => MessageRow;
  /** For a single message, which shows its own flags. */
  showOnMessage: <Message extends MessageRow>(message: Message) => Message;
}

/** Messages that the user has moved or deleted. */
interface Departure {
  isAway: (row: Pick<MessageRow, 'mailbox' | 'id'>) => boolean;
  /** The folder to which they are moved. Missing if they are deleted. */
  to?: string;
}

interface Wishes {
  flags: WishedFlags;
  departures: Set<Departure>;
  readings: Set<Reading>;
}

/**
 * A list that is being read, and what the user has changed in this time. The answer may be older than a change that the
 * service has confirmed meanwhile.
 */
interface Reading {
  departures: Set<Departure>;
  flags: WishedFlags['showInList'][];
}

type Store = Pick<StoreAccess, 'getState'>;

const wishesByStore = new WeakMap<StoreAccess['getState'], Wishes>();

function getWishes({ getState }: Store): Wishes {
  const known = wishesByStore.get(getState);
  if (known) return known;
  const wishes: Wishes = {
    flags: { showInList: (row) => row, showOnMessage: (message) => message },
    departures: new Set(),
    readings: new Set(),
  };
  wishesByStore.set(getState, wishes);
  return wishes;
}

export function connectWishedFlags(store: Store, flags: WishedFlags): void {
  getWishes(store).flags = flags;
}

export const getWishedFlags = (store: Store): WishedFlags => getWishes(store).flags;

/** Records a departure. Call the returned function when it is over. */
export function noteDeparture(store: Store, departure: Departure): () => void {
  const { departures, readings } = getWishes(store);
  departures.add(departure);
  for (const reading of readings) reading.departures.add(departure);
  return () => departures.delete(departure);
}

/** Records a flag that the service has confirmed. */
export function noteConfirmedFlag(store: Store, showInList: WishedFlags['showInList']): void {
  for (const { flags } of getWishes(store).readings) flags.push(showInList);
}

const findDeparture = (departures: Set<Departure>, row: Pick<MessageRow, 'mailbox' | 'id'>) =>
  [...departures].find(({ isAway }) => isAway(row));

/** Whether the user has moved or deleted the message, and the service hasn't done it yet. */
export const isLeaving = (store: Store, row: Pick<MessageRow, 'mailbox' | 'id'>): boolean =>
  findDeparture(getWishes(store).departures, row) !== undefined;

/** Call this before a list is requested, and the returned function with its rows. */
export function beginListReading(store: Store): (rows: readonly MessageRow[]) => MessageRow[] {
  const { departures, readings } = getWishes(store);
  const reading: Reading = { departures: new Set(departures), flags: [] };
  readings.add(reading);
  return (rows) => {
    readings.delete(reading);
    const flags = [...reading.flags, getWishedFlags(store).showInList];
    return rows
      .filter((row) => !findDeparture(reading.departures, row))
      .map((row) => flags.reduce((shown, show) => show(shown), row));
  };
}

/** The rows of a thread with all unconfirmed changes. Moved messages are shown in their new folder. */
export const showWishesInThread = (store: Store, rows: readonly MessageRow[]): MessageRow[] =>
  rows
    .flatMap((row) => {
      const departure = findDeparture(getWishes(store).departures, row);
      if (!departure) return row;
      return departure.to === undefined ? [] : { ...row, mailbox: departure.to };
    })
    .map(getWishedFlags(store).showOnMessage);
