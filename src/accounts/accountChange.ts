import { createOccasion } from '@/platform/occasion';

const change = createOccasion('[Accounts] Something was not finished before the account changed:');

/**
 * For work that waits and has to be done in the name of the account on screen, such as an action that can still be
 * undone. Listeners are called while that account is still the active one and the store still holds what is its own.
 */
export const beforeAccountChange = change.listen;

export const announceAccountChange = change.announce;
