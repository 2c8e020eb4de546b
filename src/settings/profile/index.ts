export { ProfileBottomSheet } from './ProfileBottomSheet';
export { dismissRecoveryEmailNudge } from './recoveryEmailNudge';
export type { InAppUpdate } from './UpdateActionRow';
