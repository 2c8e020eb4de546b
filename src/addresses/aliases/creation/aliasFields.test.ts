/*
 * Checks the address rules for members and others; the name is blank in each row, so its complaint
 * must appear beside that of the address.
 */
import { expect, test } from 'vitest';
import { checkAliasFields } from './aliasFields';

const MEMBER = true;
const SOMEBODY = false;

// " ann" passes the member rules, which get the trimmed text, but fails the format check, which
// sees the space.
test.each([
  ['', SOMEBODY, 'Email address is required'],
  ['two words', SOMEBODY, 'Invalid email format'],
  ['Ann_B-1.', SOMEBODY, undefined],
  ['é', SOMEBODY, 'Invalid email format'],
  ['Ann.Lee', MEMBER, undefined],
  [' ann', MEMBER, 'Invalid email format'],
  ['a..b', MEMBER, 'Username cannot contain consecutive periods'],
  ['7', MEMBER, 'A one-character address must be a letter'],
  ['a'.repeat(31), MEMBER, 'Username must be 30 characters or fewer'],
])('the address "%s" (of a member: %s): %s', (username, isMember, complaint) => {
  expect(checkAliasFields({ name: ' ', username, description: '' }, isMember)).toEqual({
    name: 'Username is required',
    ...(complaint && { username: complaint }),
  });
});
