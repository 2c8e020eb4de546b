import { createOccasion } from '@/platform/occasion';
import type { DeviceAccount } from './types';

const loss = createOccasion<[account: DeviceAccount]>('[Accounts] Nobody was told of an ended session:');

/** The account on screen was signed out elsewhere: another one, or nobody, has taken its place without being asked to. */
export const onSessionLoss = loss.listen;

export const announceSessionLoss = loss.announce;
