import type { InputProps } from '@/ui/inputs';

/** What every field for a new password has in common: password managers offer to make one up, and keep it. */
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
