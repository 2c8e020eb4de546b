/*
 * Builds the rules that several form schemas share for steps, usernames and passwords. The order
 * within a list matters, because a field reports the first rule that fails.
 */
import { always, matches, minLength, oneOf, type Rule, required, trimmed, without } from './formSchema';

export const EMPTY_FIELD = 'This field cannot be empty';
export const PASSWORDS_DIFFER = 'The passwords didn’t match.';

export const isStep = (...steps: string[]) => always(required('Step is required'), oneOf(steps));

export const USERNAME_LENGTH = 'Sorry, your username must be between 5 and 30 characters long';

export const PERSONAL_USERNAME_FORM: Rule[] = [
  matches(/^[a-z0-9.]*$/, 'Sorry, only letters (a-z),  numbers (0-9), and periods (.)'),
  without(/\.\./, 'Sorry, your username cannot contain consecutive periods'),
  without(/^\.|\.$/, 'Sorry, your username cannot contain periods as a first and last symbol'),
];

/** The rules check the trimmed password, because that is what the account gets. */
export function newPassword(
  requiredMessage: string,
  weakMessage = 'Please add at least one special symbol or uppercase.',
): Rule[] {
  // The length comes before `required`, so an empty text is 'too short'. A missing value skips to
  // `required`, the one rule marked for it, and gets `requiredMessage`.
  return trimmed(
    minLength(8, 'Password is too short'),
    required(requiredMessage),
    matches(/\d/, 'Please add at least one number'),
    matches(/[a-z]/i, 'Please add at least one letter'),
    matches(/[!#$%&*@^A-Z]/, weakMessage),
  );
}

export function repeatedPassword(requiredMessage: string): Rule[] {
  return trimmed(required(requiredMessage), {
    message: PASSWORDS_DIFFER,
    // Both sides are trimmed, so 'Abcdefg1 ' and 'Abcdefg1' match. A missing password matches
    // nothing.
    passes: (text, { password }) => typeof password === 'string' && text === password.trim(),
  });
}
