/**
 * Who has left the device:
 * - `inactive`: an account that was not on screen;
 * - `active`: the one on screen, and another took its place;
 * - `last`: the last one, so that nobody is signed in;
 * - `everyone`: all at once, with whatever they had downloaded.
 */
export type AccountDeparture = 'inactive' | 'active' | 'last' | 'everyone';

type DepartureListener = (departure: AccountDeparture) => void;

const listeners = new Set<DepartureListener>();

/**
 * For areas that show or keep something of the accounts: open screens, notifications, search history, downloaded
 * files. They register while the application starts, so that nothing stays behind unseen.
 */
export function onAccountDeparture(listener: DepartureListener): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/** Comes after the store has changed. A listener that fails keeps no other from its work. */
export function announceDeparture(departure: AccountDeparture): void {
  for (const listener of listeners) {
    try {
      listener(departure);
    } catch (error) {
      console.error('[Accounts] Something of the account stayed on the device:', error);
    }
  }
}
