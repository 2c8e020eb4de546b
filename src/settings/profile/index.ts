export { ProfileBottomSheet } from './ProfileBottomSheet';
