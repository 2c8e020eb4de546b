export { RecoveryBottomSheet, type RecoveryBottomSheetHandle } from './recovery/RecoveryBottomSheet';
