/** The sheets in which the list and the reader ask for a password before a sealed message opens. */
export { ExpiredMessageBottomSheet } from './ExpiredMessageBottomSheet';
export { PasswordBottomSheet } from './PasswordBottomSheet';
export {
  SecureV2VPasswordBottomSheet,
  type SecureV2VPasswordBottomSheetHandle,
} from './SecureV2VPasswordBottomSheet';
export { ContentGoneError, proveSenderPassword } from './senderPassword';
