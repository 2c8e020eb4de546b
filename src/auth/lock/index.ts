export * from './lockTimes';
export { Pin } from './pad/Pin';
export { PinKeyboard } from './pad/PinKeyboard';
export { SecurityOverlay } from './page/SecurityOverlay';
export * from './pin';
export { securitySelectors } from './securitySelectors';
export { securityActions, securityReducer } from './securitySlice';
export { useBiometry } from './useBiometry';
export { BiometryPrompt } from './verification/BiometryPrompt';
export {
  SecurePasswordVerification,
  type SecurePasswordVerificationHandle,
} from './verification/SecurePasswordVerification';
export { SecurityPrompt, type SecurityPromptHandle } from './verification/SecurityPrompt';
