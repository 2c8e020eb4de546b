import { createListeners } from '@/platform/listeners';
import type { DeviceAccount } from './types';

const loss = createListeners<[account: DeviceAccount]>(
  '[Accounts] The end of a session could not be reported:',
);

/**
 * Called when the service has ended the session of the account on screen. Another account is active by then, or none.
 */
export const onSessionLoss = loss.listen;

export const announceSessionLoss = loss.announce;
