import { createOccasion } from '@/platform/occasion';

/**
 * Who has left the device:
 * - `inactive`: an account that was not on screen;
 * - `active`: the one on screen, and another took its place;
 * - `last`: the last one, so that nobody is signed in;
 * - `everyone`: all at once, with whatever they had downloaded.
 */
export type AccountDeparture = 'inactive' | 'active' | 'last' | 'everyone';

const departure = createOccasion<[who: AccountDeparture, userIds?: readonly string[]]>(
  '[Accounts] Something of the account stayed on the device:',
);

/**
 * For areas that show or keep something of the accounts: open screens, notifications, search history, downloaded
 * files. They register while the application starts, so that nothing stays behind unseen.
 */
export const onAccountDeparture = departure.listen;

/** Comes after the store has changed. No ids are given where no account is left. */
export const announceDeparture = departure.announce;
