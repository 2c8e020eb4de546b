import type { InputProps } from '@/ui/inputs';

/** Shared by all fields for a new password: password managers offer to generate one and save it. */
export const NEW_PASSWORD_FIELD: InputProps = {
  isPassword: true,
  placeholder: 'e.g. 4Tmv9@kyP',
  autoCapitalize: 'none',
  autoComplete: 'new-password',
  blurOnSubmit: false,
  disableFullscreenUI: true,
  importantForAutofill: 'yes',
  spellCheck: false,
  textContentType: 'newPassword',
};
