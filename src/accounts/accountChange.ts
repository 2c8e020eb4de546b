import { createListeners } from '@/platform/listeners';

const change = createListeners('[Accounts] Something was not finished before the account changed:');

/**
 * Registers work that must be finished for the account on screen before another one takes its place, such as an action
 * that the user can still undo. The account is still active when the listeners run, and the store still holds its data.
 */
export const beforeAccountChange = change.listen;

export const announceAccountChange = change.announce;
