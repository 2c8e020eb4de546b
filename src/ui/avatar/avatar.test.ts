/*
 * Checks which gradient pair and which letter an avatar derives from a name. Surrounding white
 * space must not matter to either, but case does matter to the colours.
 */
import { expect, test } from 'vitest';
import { getFirstCharacter, isEmoji } from './firstCharacter';
import { gradients, useGradient } from './gradients';

test.each([
  ['Bob', 8],
  ['Alice', 4],
  ['alice', 10],
  [' Jonathan\n', 5],
  ['Unknown', 4],
  ['  ', 0],
  ['polygenelubricants', 2], // hashes to the lowest number there is
])('the name "%s" has the colours %i', (name, index) => {
  // `toBe` demands the very pair from the table, not an equal copy. For "Bob" the hash grows 66,
  // 2157, 66965, and 66965 % 11 = 8.
  expect(useGradient(name)).toBe(gradients[index]);
});

test.each([
  [' élodie', 'É'],
  ['ßen', 'SS'],
  ['7 dwarfs', '7'],
  ['👩🏽 Ana', '👩'],
  ['🇫🇷', '🇫'],
  ['\u{10428}eseret', '\u{10400}'],
  [' ', ''],
  [undefined, ''],
])('the letter of "%s" is "%s"', (name, letter) => {
  expect(getFirstCharacter(name)).toBe(letter);
});

test('digits count as emoji, letters do not', () => {
  expect([isEmoji('room 5'), isEmoji('room'), isEmoji(null)]).toEqual([true, false, false]);
});
