/*
 * Checks the names of seed phrase files, the rule that saving overwrites nothing, and the errors
 * for a new password. The downloads module is replaced by a map from file name to text, so the
 * real naming and saving code runs without a device.
 */
import { expect, test, vi } from 'vitest';
import { getConfirmationError, getPasswordError } from './newPasswordRules';
import { buildSeedPhraseFileName, saveSeedPhraseFile } from './seedPhraseFile';

/**
 * Hoisted because vi.mock moves above the imports, where an ordinary constant wouldn't exist yet.
 */
const downloads = vi.hoisted(() => ({ files: new Map<string, string>(), isPermitted: true }));
vi.mock('@/platform/downloads', () => ({
  isInDownloads: async (name: string) => downloads.files.has(name),
  requestDirectWriteStoragePermission: async () => downloads.isPermitted,
  writeTextToDownloads: async (name: string, text: string) => {
    downloads.files.set(name, text);
    return name;
  },
}));

const FOR = 'Vorlix Mail Seed Phrase for';
// The end shown is the length of the local part minus 5, at most 4: "abcde" shows none, "abcdef"
// shows "f", and ten letters show "ghij".
test.each([
  ['', 'Vorlix Mail Seed Phrase.txt'],
  [' abcde@x.example ', `${FOR} a••••@x.example.txt`],
  ['abcdef@x.example', `${FOR} a••••f@x.example.txt`],
  ['abcdefghij@x.example', `${FOR} a••••ghij@x.example.txt`],
  ['a/b:cd@x.example', `${FOR} a••••d@x.example.txt`],
  ['@x.example', `${FOR} @x.example.txt`],
  ['abcdefgh', `${FOR} a••••fgh.txt`],
])('the file of "%s"', (email, name) => {
  expect(buildSeedPhraseFileName(email)).toBe(name);
});

// Both addresses have five letters before the @ and begin with "a", so they share one masked name.
// The third file therefore gets "(2)".
test('a saved phrase never overwrites another file', async () => {
  await saveSeedPhraseFile('alice@x.example', 'one');
  await saveSeedPhraseFile('annie@x.example', 'two');
  expect(await saveSeedPhraseFile('alice@x.example', 'three')).toEqual({
    kind: 'saved',
    fileName: `${FOR} a••••@x.example (2).txt`,
  });
  // The phrase is the second block of the file's text, after a blank line.
  expect([...downloads.files.values()].map((text) => text.split('\n\n')[1])).toEqual(['one', 'two', 'three']);

  downloads.isPermitted = false;
  expect(await saveSeedPhraseFile('bob@x.example', 'four')).toEqual({ kind: 'not-permitted' });
  expect(downloads.files.size).toBe(3);
});

// In the last row nine typed characters are only six after trimming, hence too short.
test.each([
  ['', '', 'Password is too short', 'This field cannot be empty'],
  ['Abcdefg1', '', undefined, 'The passwords didn’t match.'],
  ['Abcdefg1 ', 'Abcdefg1', undefined, undefined],
  ['Abcde1   ', 'Abcde1', 'Password is too short', undefined],
])('the new password "%s", repeated as "%s"', (password, confirmation, ...errors) => {
  expect([getPasswordError(password), getConfirmationError(password, confirmation)]).toEqual(errors);
});
