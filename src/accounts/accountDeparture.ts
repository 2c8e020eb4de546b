import { createListeners } from '@/platform/listeners';

/**
 * Which accounts have left the device:
 * - `inactive`: one or more that were not on screen;
 * - `active`: the one on screen, and another one is active now;
 * - `last`: the last one;
 * - `everyone`: all accounts at once;
 * - `elsewhere`: all that this window knew. Another window has removed them, with what the device kept of them.
 */
export type AccountDeparture = 'inactive' | 'active' | 'last' | 'everyone' | 'elsewhere';

const departure = createListeners<[who: AccountDeparture, userIds?: readonly string[]]>(
  '[Accounts] Something of the account stayed on the device:',
);

/**
 * For areas that show or keep something of an account: open screens, notifications, search history, downloaded files.
 * They register when the application starts.
 */
export const onAccountDeparture = departure.listen;

/** Called after the store has changed. Ids are given only if other accounts remain. */
export const announceDeparture = departure.announce;
