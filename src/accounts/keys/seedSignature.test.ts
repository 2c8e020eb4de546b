/*
 * Checks that a typed seed phrase is normalised before use and that a signature is bound to its
 * action, target and time. Signatures are verified by recovering the signer's public key and
 * comparing it with the wallet's, so a changed field shows up as a different key, not as an error.
 */
import { expect, test } from 'vitest';
import { ACCOUNTS } from '../../../service/testing/client';
import {
  isSeedForXpub,
  isValidSeedPhrase,
  recoverSeedSignerPublicKey,
  signSeedAction,
} from './seedSignature';
import { generateWallet, getXpubFromSeed } from './wallet';

const { phrase } = ACCOUNTS.olivia;
const action = 'workspace:delete' as const;

test('white space and case of a typed phrase do not matter', async () => {
  const typed = `  ${phrase.toUpperCase().replace(/ /g, ' \n ')} `;
  expect(isValidSeedPhrase(typed)).toBe(true);
  // Fixed, because the default is the current service time and the two signatures would then
  // differ.
  const issuedAt = 1_700_000_000_000;
  expect(await signSeedAction({ seed: typed, action, targetId: 'ws_1', issuedAt })).toEqual(
    await signSeedAction({ seed: phrase, action, targetId: 'ws_1', issuedAt }),
  );
  // "zoo" is a listed word, so it is the checksum that fails.
  expect([' ', phrase.replace(/\w+$/, 'zoo')].map(isValidSeedPhrase)).toEqual([false, false]);
});

test('a signature is valid for its action, target and time only', async () => {
  const { signature, issuedAt } = await signSeedAction({ seed: phrase, action, targetId: 'ws_1' });
  const { publicKey } = generateWallet(phrase);
  expect(signature).toMatch(/^0x[0-9a-f]{128}1[bc]$/);
  expect(recoverSeedSignerPublicKey(action, 'ws_1', issuedAt, signature)).toBe(publicKey);
  expect(recoverSeedSignerPublicKey(action, 'ws_2', issuedAt, signature)).not.toBe(publicKey);
  expect(recoverSeedSignerPublicKey(action, 'ws_1', issuedAt + 1, signature)).not.toBe(publicKey);
  // Text that isn't hex throws inside and is reported as undefined.
  expect(recoverSeedSignerPublicKey(action, 'ws_1', issuedAt, 'none')).toBeUndefined();
});

test('signing needs a phrase and a target, and its errors contain neither', async () => {
  // The phrase is checked before the target, so with both wrong its error wins. The anchored
  // patterns leave no room for the input.
  await expect(signSeedAction({ seed: 'abandon ship', action, targetId: '' })).rejects.toThrow(
    /^Invalid seed phrase$/,
  );
  await expect(signSeedAction({ seed: phrase, action, targetId: '' })).rejects.toThrow(
    /^Missing signature target$/,
  );
});

test('a phrase is recognised by the extended key of its account', () => {
  expect(isSeedForXpub(phrase, getXpubFromSeed(phrase))).toBe(true);
  expect(isSeedForXpub(phrase, getXpubFromSeed(ACCOUNTS.adam.phrase))).toBe(false);
  expect([null, '', 'xpub1'].map((xpub) => isSeedForXpub(phrase, xpub))).toEqual([false, false, false]);
});
