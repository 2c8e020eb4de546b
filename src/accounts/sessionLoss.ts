import { createListeners } from '@/platform/listeners';
import type { DeviceAccount } from './types';

const loss = createListeners<[account: DeviceAccount]>(
  '[Accounts] The end of a session could not be reported:',
);

/**
 * Called when the service has ended an account's session and the account has left the device. If it was on screen,
 * another account is active by then, or none.
 */
export const onSessionLoss = loss.listen;

export const announceSessionLoss = loss.announce;
