/*
 * Checks how a failed seed decryption is classified and reported, and when a rebuilt xpub may be
 * saved. The tests share one encrypted phrase. The report reads its accounts from the registry, so
 * they are stored there first.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { deriveKey, encryptAES256CBC } from './keys';
import { accountsRegistryService, activeUserService } from './registry';
import { logSeedDecryptFailure, probeSeedDecryption, shouldPatchProfileXpub } from './seedProbe';
import type { AuthState } from './types';

const PHRASE = `${'abandon '.repeat(11)}about`;
const phrases = encryptAES256CBC(PHRASE, deriveKey('right password')!);

afterEach(() => {
  vi.restoreAllMocks();
});

// A text that decrypts to something other than a seed phrase, as 'garbage' does, counts as
// 'wrong-password' even under the right key. Without its colon, the text is no longer well formed,
// hence 'malformed-phrases'.
test.each([
  [null, 'right password', 'no-phrases'],
  [phrases, '', 'no-password'],
  [phrases, 'right password', 'ok'],
  [phrases, 'wrong password', 'wrong-password'],
  [encryptAES256CBC('garbage', deriveKey('right password')!), 'right password', 'wrong-password'],
  [phrases.replace(':', ''), 'right password', 'malformed-phrases'],
])('case %#: %s with "%s" is "%s"', (text, password, reason) => {
  expect(probeSeedDecryption(text, password)).toBe(reason);
});

test('the report covers every account and holds no secret', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const account = { isEnterpriseUser: false, addedAt: 1, encryptedSeedPhrase: phrases };
  accountsRegistryService.saveAccounts([
    { ...account, userId: 'a', password: 'right password' },
    { ...account, userId: 'b', password: 'stale password' },
  ]);
  // saveAccounts doesn't store the active id, from which the report derives isActive.
  activeUserService.set('b');

  const report = logSeedDecryptFailure('step', {
    phrases,
    password: 'typed password',
    error: new Error('no'),
  });
  expect(report).toMatchObject({
    reason: 'wrong-password',
    phrases: { parts: 2, ivLength: 32, wellFormed: true },
    accounts: [
      { userId: 'a', isActive: false, seedOpensWithStoredPassword: 'ok' },
      { userId: 'b', isActive: true, seedOpensWithStoredPassword: 'wrong-password' },
    ],
    error: 'no',
  });
  expect(warn).toHaveBeenCalledWith('[SeedDecrypt] step', report);
  expect(JSON.stringify(report)).not.toMatch(/(right|stale|typed) password|abandon/);
  // These 32 characters are the whole part before the colon. The report gives only its length and
  // a short hash of the full text.
  expect(JSON.stringify(report)).not.toContain(phrases.slice(0, 32));
});

// Only an enterprise profile whose id equals the active 'a' prevents the patch.
test.each([
  [null, true],
  [{ id: 'a', isEnterprise: false }, true],
  [{ id: 'a', isEnterprise: true }, false],
  [{ id: 'b', isEnterprise: true }, true],
])('with the profile %j the xpub goes to the service: %s', (data, patches) => {
  expect(shouldPatchProfileXpub({ user: { data, activeUserId: 'a' } as AuthState })).toBe(patches);
});
