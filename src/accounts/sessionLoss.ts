import { createOccasion } from '@/platform/occasion';
import type { DeviceAccount } from './types';

const loss = createOccasion<[account: DeviceAccount]>('[Accounts] Nobody was told of an ended session:');

/** The account on screen was signed out elsewhere, and another one has taken its place without anybody asking for it. */
export const onSessionLoss = loss.listen;

export const announceSessionLoss = loss.announce;
