import { expect, test } from 'vitest';
import { accountNode, childPublicKey, escrowIndex, escrowPublicKey } from '../keys';
import { ADAM, ALICE, ALICE_ALIAS_KEYS, BOB, CAROL, ESCROW, MIA, OLIVIA } from './accounts';

test.each([ALICE, BOB, CAROL, OLIVIA, ADAM, MIA])(
  'the keys of $name follow from the phrase',
  async (account) => {
    const { publicExtendedKey } = await accountNode(account.phrase);
    expect(publicExtendedKey).toBe(account.xpub);
    expect(childPublicKey(publicExtendedKey, 0)).toBe(account.publicKey);
  },
);

test('aliases and the escrow key follow from their owners', async () => {
  const aliases = Object.entries(ALICE_ALIAS_KEYS);
  expect(aliases.map(([path]) => childPublicKey(ALICE.xpub, Number(path)))).toEqual(
    aliases.map(([, key]) => key),
  );
  expect(escrowIndex('ws_1')).toBe(ESCROW.derivePath);
  expect(escrowPublicKey(await accountNode(OLIVIA.phrase), 'ws_1')).toBe(ESCROW.publicKey);
});
