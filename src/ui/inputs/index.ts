export { CodeInput, type CodeInputHandle, type CodeInputProps } from './CodeInput';
export { CredentialAutofillAnchor } from './CredentialAutofillAnchor';
export { EmailInput, type EmailInputProps } from './EmailInput';
export { FieldLabel } from './FieldLabel';
export { Input, type InputProps } from './Input';
export { PasswordForm } from './PasswordForm';
export { SeedPhraseInput, type SeedPhraseInputProps } from './SeedPhraseInput';
