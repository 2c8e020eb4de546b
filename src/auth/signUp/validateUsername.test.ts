/*
 * Checks the message for each broken rule and the order of the rules: "a..b" is also too short,
 * but its periods are reported first.
 */
import { expect, test } from 'vitest';
import { validateUsername } from './validateUsername';

// Periods don't count towards the length: "ab.cd" has 4 counted characters, and the last name has
// 30.
test.each([
  ['', 'This field cannot be empty'],
  ['no blank', 'Sorry, only letters (a-z), numbers (0-9), and periods (.)'],
  ['a..b', 'Sorry, your username cannot contain consecutive periods'],
  ['.abcdef', 'Sorry, your username cannot contain periods as a first and last symbol'],
  ['ab.cd', 'Sorry, your username must be between 5 and 30 characters long'],
  [`${'a'.repeat(31)}`, 'Sorry, your username must be between 5 and 30 characters long'],
  ['a.b.c.d.e', undefined],
  [`${'a'.repeat(15)}.${'a'.repeat(15)}`, undefined],
])('the name "%s": %s', (username, message) => {
  expect(validateUsername(username)).toBe(message);
});
