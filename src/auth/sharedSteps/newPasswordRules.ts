import { RegisterValidationSchema } from '../schemas';
import { EMPTY_FIELD, PASSWORDS_DIFFER } from '../schemas/commonRules';

export function getPasswordError(password: string): string | undefined {
  return RegisterValidationSchema.validateField('password', { step: 'password', password }) ?? undefined;
}

/** Spaces at the ends are ignored in both, because the account gets the trimmed password. */
export function getConfirmationError(password: string, confirmation: string): string | undefined {
  if (confirmation.trim() !== password.trim()) return PASSWORDS_DIFFER;
  return confirmation.trim() === '' ? EMPTY_FIELD : undefined;
}
