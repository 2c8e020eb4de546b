/*
 * Checks the form of generated local parts: 16 characters in all, opening with up to six label
 * characters and a hyphen if the label is plain enough.
 */
import { expect, test } from 'vitest';
import { generateHideMyEmail } from './hideMyEmail';

test.each([
  ['Shopping', /^shoppi-[a-z0-9]{9}$/],
  ['My Shop', /^myshop-[a-z0-9]{9}$/],
  ['a', /^a-[a-z0-9]{14}$/],
  ['2024', /^2024-[a-z0-9]{11}$/],
  ['__--', /^[a-z0-9]{16}$/],
  ['Café', /^[a-z0-9]{16}$/],
  ['v1.0', /^[a-z0-9]{16}$/],
  [' ', /^[a-z0-9]{16}$/],
  [undefined, /^[a-z0-9]{16}$/],
])('the label %j gives a local part like %s', (label, form) => {
  const localPart = generateHideMyEmail(label);
  expect(localPart).toMatch(form);
  // A second call with the same label must differ, because the rest is drawn at random.
  expect(generateHideMyEmail(label)).not.toBe(localPart);
});
