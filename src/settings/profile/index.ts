export { type InAppUpdate, InAppUpdateContext } from './InAppUpdateContext';
export { ProfileBottomSheet } from './ProfileBottomSheet';
