export { RecoveryBottomSheet, type RecoveryBottomSheetHandle } from './recovery/sheet/RecoveryBottomSheet';
