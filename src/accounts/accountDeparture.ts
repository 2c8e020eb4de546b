/**
 * What leaves the device: one account of several, the last one, or everything at once (a deleted account or
 * organisation).
 */
export type AccountDeparture = 'account' | 'lastAccount' | 'everything';

type DepartureListener = (departure: AccountDeparture) => void;

const listeners = new Set<DepartureListener>();

/**
 * For areas that keep something of the accounts on the device: shown notifications, search history, downloaded
 * files. They register while the application starts, so that nothing stays behind unseen.
 */
export function onAccountDeparture(listener: DepartureListener): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/** A listener that fails keeps neither the others nor the account from leaving. */
export function announceDeparture(departure: AccountDeparture): void {
  for (const listener of listeners) {
    try {
      listener(departure);
    } catch (error) {
      console.error('[Accounts] Something of the account stayed on the device:', error);
    }
  }
}
