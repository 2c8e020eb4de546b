import { matches, minLength, type Rule, required, trimmed } from './formSchema';

export const EMPTY_FIELD = 'This field cannot be empty';
export const PASSWORDS_DIFFER = 'The passwords didn’t match.';

/** An account gets its password without the white space around it, so that is what the rules judge. */
export function newPassword(requiredMessage: string): Rule[] {
  return trimmed(
    minLength(8, 'Password is too short'),
    required(requiredMessage),
    matches(/\d/, 'Please add at least one number'),
    matches(/[a-z]/i, 'Please add at least one letter'),
    matches(/[!#$%&*@^A-Z]/, 'Please add at least one special symbol or uppercase.'),
  );
}

export function repeatedPassword(requiredMessage: string): Rule[] {
  return trimmed(required(requiredMessage), {
    message: PASSWORDS_DIFFER,
    passes: (text, { password }) => typeof password === 'string' && text === password.trim(),
  });
}
