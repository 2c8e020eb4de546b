/*
 * Derives the seeded keys again from the phrases and checks that they match the constants, then
 * opens the sealed copies of the message secret. A failure means that a phrase, password, key or
 * sealed value was changed without the others.
 */
import { expect, test } from 'vitest';
import {
  accountNode,
  childPublicKey,
  decryptText,
  escrowIndex,
  escrowPublicKey,
  passwordKey,
  unseal,
} from '../keys';
import { ADAM, ALICE, ALICE_ALIAS_KEYS, BOB, CAROL, ESCROW, MIA, OLIVIA } from './accounts';
import { SEALED_FOR, SECRET } from './sealedSecret';

test.each([ALICE, BOB, CAROL, OLIVIA, ADAM, MIA])(
  'the keys of $name follow from the phrase',
  async (account) => {
    const { publicExtendedKey } = await accountNode(account.phrase);
    expect(publicExtendedKey).toBe(account.xpub);
    expect(childPublicKey(publicExtendedKey, 0)).toBe(account.publicKey);
    expect(decryptText(account.encryptedSeedPhrase, passwordKey(account.password))).toBe(account.phrase);
  },
);

test('the keys of aliases and of escrow are derived from the phrases of their owners', async () => {
  const aliases = Object.entries(ALICE_ALIAS_KEYS);
  // The alias keys come from the extended public key alone. Object keys are strings, so each path
  // is turned back into a number.
  expect(aliases.map(([path]) => childPublicKey(ALICE.xpub, Number(path)))).toEqual(
    aliases.map(([, key]) => key),
  );
  expect(escrowIndex('ws_1')).toBe(ESCROW.derivePath);
  expect(escrowPublicKey(await accountNode(OLIVIA.phrase), 'ws_1')).toBe(ESCROW.publicKey);
});

test('everyone who may read the seeded encrypted messages can decrypt their secret', async () => {
  const [alice, bob] = [await accountNode(ALICE.phrase), await accountNode(BOB.phrase)];
  const text = (bytes: Uint8Array) => Buffer.from(bytes).toString();
  expect(text(unseal(SEALED_FOR.alice, alice, 0))).toBe(SECRET);
  expect(text(unseal(SEALED_FOR.bob, bob, 0))).toBe(SECRET);
  // This copy is opened with alias path 7 and holds the raw bytes of the secret, whereas the two
  // above hold its hexadecimal text. Hence the different conversion before comparing.
  expect(Buffer.from(unseal(SEALED_FOR.aliceSales, alice, 7)).toString('hex')).toBe(SECRET);
  expect(() => unseal(SEALED_FOR.nobody, alice, 0)).toThrow();
});
