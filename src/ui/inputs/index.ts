export { CodeInput, type CodeInputHandle } from './CodeInput';
export { CredentialAutofillAnchor } from './CredentialAutofillAnchor';
export { EmailInput } from './EmailInput';
export { FieldLabel } from './FieldLabel';
export { Input, type InputProps } from './Input';
export { PasswordForm } from './PasswordForm';
export { SeedPhraseInput, type SeedPhraseInputProps } from './SeedPhraseInput';
