/** What the reader asks with as well, when it is reached without the proof that a message wants. */
export { ExpiredMessageBottomSheet } from './ExpiredMessageBottomSheet';
export { PasswordBottomSheet } from './PasswordBottomSheet';
export {
  SecureV2VPasswordBottomSheet,
  type SecureV2VPasswordBottomSheetHandle,
} from './SecureV2VPasswordBottomSheet';
export { proveSenderPassword } from './senderPassword';
