/*
 * Checks which signature a letter gets, when it is replaced or left alone, and how the menu shows
 * it. The fixtures form one account with two addresses and four signatures, and each case
 * overrides only the parts it is about. `follow` plays a series of changes through signMainPart,
 * as the composer does from one render to the next, and reads the signature block after each.
 */
import { expect, test } from 'vitest';
import {
  BUILTIN_DEFAULT_SIGNATURE,
  buildSignatureContent,
  getSignaturesLimitError,
  SIGNATURE_ERRORS,
  VORLIX_SIGNATURE_HTML,
} from '@/addresses/signatures/signatures';
import type { AliasRecord, SignatureRecord } from '@/addresses/types';
import { COMPOSER_DEFAULT_HTML } from '@/mail/outbox/html/composerHtml';
import { getComposerSignatureBlockContent } from '@/mail/outbox/html/signatureBlock';
import type { ComposerMode } from '@/mail/routeParams';
import {
  getComposerSignatureSessionKey,
  resolveSignature,
  type SignatureSource,
  type SigningState,
  signByHand,
  signMainPart,
  startSigning,
} from './composerSignature';
import { buildComposerSignatureMenuOptions } from './signatureMenu';

/**
 * Name and content are taken from the id unless `values` replaces them, so an expected
 * `<p>sales</p>` tells which signature was used.
 */
const sign = (id: string, values: Partial<SignatureRecord> = {}): SignatureRecord => ({
  ...BUILTIN_DEFAULT_SIGNATURE,
  id,
  name: id,
  content: `<p>${id}</p>`,
  ...values,
});
/**
 * Two defaults compete. This one stands first in the list but is older, so list order alone can't
 * produce the expected `fresh`.
 */
const old = sign('old', { isDefault: true, updated: '2025-01-01' });
const fresh = sign('fresh', { isDefault: true, updated: '2026-01-01', appendVorlixSignature: true });
const sales = sign('sales', { aliases: ['a1'] });
/**
 * Bound to the alias record of the main address itself. The main address must not pick it, because
 * getAliasIdForFromAddress returns null for that address.
 */
const main = sign('main', { aliases: ['a0'] });

const source = {
  selectedFromAddress: 'ann@vorlix.example',
  user: { address: 'ann@vorlix.example' },
  aliases: [
    { id: 'a0', address: 'ann@vorlix.example' },
    { id: 'a1', address: 'sales@vorlix.example' },
  ] as AliasRecord[],
  signatures: [old, sales, fresh, main],
  signaturesEnabled: true,
} satisfies SignatureSource;

// `toBe` compares identity: resolveSignature has to hand back the very record from the list, or
// the built-in constant, and not a copy.
test.each<[string, Partial<SignatureSource>, SignatureRecord | null]>([
  ['the main address takes the newest default, not what is bound to its own alias', {}, fresh],
  [
    'an alias takes the signature that is bound to it',
    { selectedFromAddress: 'sales@vorlix.example' },
    sales,
  ],
  ['an alias without one takes the default', { selectedFromAddress: 'other@vorlix.example' }, fresh],
  ['without signatures the product footer is used', { signatures: [] }, BUILTIN_DEFAULT_SIGNATURE],
  ['with signatures switched off, too', { signaturesEnabled: false }, BUILTIN_DEFAULT_SIGNATURE],
  ['signatures that aren’t known yet are no reason for the footer', { signatures: null }, null],
  ['nor is a profile that isn’t loaded', { signaturesEnabled: null }, null],
  ['the main address needs no list of addresses', { aliases: null }, fresh],
  [
    'but another address does: it may have a signature of its own',
    { selectedFromAddress: 'sales@vorlix.example', aliases: null },
    null,
  ],
])('%s', (_, change, expected) => expect(resolveSignature({ ...source, ...change })).toBe(expected));

test('the text about the limit fits any number', () => {
  expect([0, 1].map(getSignaturesLimitError)).toEqual([
    "You've reached the limit of 0 signatures. Delete a signature to create a new one.",
    "You've reached the limit of 1 signature. Delete a signature to create a new one.",
  ]);
  expect(SIGNATURE_ERRORS.LIMIT).toContain(' 5 signatures.');
});

/** The letter's signature after each change of sender, signatures or text. */
function follow(mode: ComposerMode, html: string, ...changes: Partial<SignatureSource & SigningState>[]) {
  let state = startSigning('');
  // `isPicked` stays set once a change has set it, while `isSenderChanged` falls back to false at
  // each step that doesn't name it.
  return changes.map(({ isPicked = state.isPicked, isSenderChanged = false, ...change }) => {
    state = { ...state, isPicked, isSenderChanged };
    // The state and the text carry over to the next step, but each change is laid over the base
    // `source`, not over the change before it. So `{}` means the main address with all signatures
    // again.
    ({ state, html } = signMainPart(state, html, mode, { ...source, ...change }));
    return getComposerSignatureBlockContent(html);
  });
}
const toSales = { selectedFromAddress: 'sales@vorlix.example' };

test('a letter is signed as its sender signs, until the user chooses', () => {
  const freshContent = `<p>fresh</p>${VORLIX_SIGNATURE_HTML}`;
  // With no signatures the footer goes in, as nothing was applied yet. `{}` resolves to `fresh`
  // and the alias to `sales`, and each replaces the block. The last step returns to the main
  // address, yet `sales` stays because the user has picked.
  expect(follow('new', COMPOSER_DEFAULT_HTML, { signatures: [] }, {}, toSales, { isPicked: true })).toEqual([
    VORLIX_SIGNATURE_HTML,
    freshContent,
    '<p>sales</p>',
    '<p>sales</p>',
  ]);
  const signed = signByHand('<p>Hi</p>', old);
  // The first step only records what was applied: the draft keeps `old` although its sender would
  // now get `fresh`. The second step replaces it, since the user changed the sender.
  expect(follow('draft', signed, {}, { ...toSales, isSenderChanged: true })).toEqual([
    '<p>old</p>',
    '<p>sales</p>',
  ]);
  expect(follow('draft', signed, { ...toSales, isSenderChanged: true })).toEqual(['<p>sales</p>']);
  // The default text means that the draft hasn't been filled in yet, so nothing is inserted.
  expect(follow('draft', COMPOSER_DEFAULT_HTML, {})).toEqual([null]);
  // The user removed the signature or edited it.
  expect(follow('draft', '<p>Hi</p>', {}, { ...toSales, isSenderChanged: true })).toEqual([null, null]);
  expect(signByHand(signed, null)).toBe('<p>Hi</p><p><br></p><p><br></p>');
});

test('a draft that was signed for an interim sender gets the signature of the right one', () => {
  const interim = { interimFromAddress: source.selectedFromAddress };
  // The added `style=""` makes the markup differ from what buildSignatureContent gives, while the
  // visible text stays the same. The interim signature must be recognised all the same.
  const signed = signByHand('<p>Hi</p>', fresh).replace('<p>fresh', '<p style="">fresh');
  const kept = getComposerSignatureBlockContent(signed);
  // In the first step the interim sender is still the selected one, so nothing is exchanged. In
  // the second the sender is the alias, and the block still shows `fresh`, the signature of the
  // interim sender.
  expect(follow('draft', signed, interim, { ...interim, ...toSales })).toEqual([kept, '<p>sales</p>']);
  expect(follow('draft', signed, { ...interim, ...toSales })).toEqual(['<p>sales</p>']);
  // The user has chosen another one, or none.
  expect(follow('draft', signByHand('<p>Hi</p>', old), { ...interim, ...toSales })).toEqual(['<p>old</p>']);
  expect(follow('draft', '<p>Hi</p>', { ...interim, ...toSales })).toEqual([null]);
});

test('a letter gets its first signature as soon as that is known', () => {
  // The first step returns without recording an applied key, so the second still counts as the
  // first signing and inserts a block.
  expect(follow('new', '<p>Hi</p>', { signatures: null }, {})).toEqual([
    null,
    `<p>fresh</p>${VORLIX_SIGNATURE_HTML}`,
  ]);
});

test('each letter is signed anew', () => {
  // The same '1' stands in three different fields. The keys differ by position: `mailboxId` gives
  // [null,null,"1",null,null] and `replyToId` gives [null,null,null,"1",null].
  const keys = [{}, { mode: 'new' }, { mailboxId: '1' }, { replyToId: '1' }, { threadId: '1' }] as const;
  expect(new Set(keys.map(getComposerSignatureSessionKey)).size).toBe(keys.length);
  expect(getComposerSignatureSessionKey({ mailboxId: '1' })).toBe(
    getComposerSignatureSessionKey({ mailboxId: '1', mode: undefined }),
  );
});

// The bare footer HTML has no signature block around it, so it counts as unsigned. `gone` isn't
// among the offered signatures, so the mark falls to `fresh`, which the sender would get.
test.each([
  ['<p>Hi</p>', 'No signature'],
  [VORLIX_SIGNATURE_HTML, 'No signature'],
  [signByHand('', sales), 'sales'],
  [signByHand('', fresh).replace('<p>fresh', '<p style="">fresh'), 'fresh (Default)'],
  [signByHand('', sign('gone')), 'fresh (Default)'],
  [signByHand('', BUILTIN_DEFAULT_SIGNATURE), 'Vorlix Mail signature'],
])('the menu for %j marks %s', (html, label) => {
  const options = buildComposerSignatureMenuOptions({
    ...source,
    html,
    signatures: [...source.signatures, sign('', { name: '' })],
  });
  // Defaults move ahead of the others, and each group keeps its list order: `fresh` comes after
  // `sales` in the source but before it here. The nameless signature gets a general label.
  expect(options.map((option) => option.label)).toEqual([
    ...[
      'No signature',
      'old (Default)',
      'fresh (Default)',
      'sales',
      'main',
      'Signature',
      'Vorlix Mail signature',
    ],
  ]);
  expect(options.filter(({ isActive }) => isActive).map((option) => option.label)).toEqual([label]);
});

test('the product footer follows a signature that has it switched on', () => {
  expect(buildSignatureContent(fresh)).toBe(`<p>fresh</p>${VORLIX_SIGNATURE_HTML}`);
});
