/*
 * Covers three separate helpers with tables: who receives a reply, which existing draft an answer
 * continues, and which links lead to the change of the password. The people and draft links
 * defined between the tests are shared by the rows, so changing one affects several cases.
 */
import { expect, test } from 'vitest';
import { isChangePasswordUrl } from '../links/changePasswordLink';
import { pickDraftReference } from './draftLinks';
import { collectReplyAddresses, getReplyRecipients } from './replyRecipients';

const person = (address: string, name = '') => ({ name, address });
/**
 * Padding, capitals and a missing entry are deliberate: `me` below must still be recognised as an
 * own address.
 */
const own = collectReplyAddresses([' Me@x.example', undefined, 'alias@x.example']);
const me = person('me@x.example', 'Me');
const [ann, bob, cem] = ['ann', 'bob', 'cem'].map((name) => person(`${name}@y.example`));

// Each row gives a message, a mode and the expected `to` and `cc`, shortened to the part before
// the @. Own addresses drop out, and someone in both lists stays in `to` only: bob in the sixth
// row.
test.each([
  ['a reply goes to the sender', { from: ann, to: [me, bob] }, 'reply', ['ann'], []],
  ['a reply goes to the reply-to address', { from: ann, replyTo: [me, bob, bob] }, 'reply', ['bob'], []],
  ['an empty reply-to address is ignored', { from: ann, replyTo: [person(' ')] }, 'reply', ['ann'], []],
  [
    'an answer to the user’s own message goes to its recipients',
    { from: me, to: [me, bob] },
    'reply',
    ['bob'],
    [],
  ],
  [
    'an answer to a message without a sender goes to its recipients',
    { from: person(''), to: [bob] },
    'reply',
    ['bob'],
    [],
  ],
  [
    'a reply to all names everybody once',
    { from: ann, to: [me, bob], cc: [bob, cem] },
    'replyAll',
    ['ann', 'bob'],
    ['cem'],
  ],
  [
    'a reply to all goes to the reply-to address instead of the sender',
    { from: ann, replyTo: [cem], to: [bob] },
    'replyAll',
    ['cem', 'bob'],
    [],
  ],
] as const)('%s', (_case, message, mode, to, cc) => {
  const names = (list: { address: string }[]) => list.map(({ address }) => address.split('@')[0]);
  const recipients = getReplyRecipients(message as Parameters<typeof getReplyRecipients>[0], mode, own);
  expect([names(recipients.to), names(recipients.cc)]).toEqual([to, cc]);
});

// The first spelling is kept, trimmed but with its capitals; the name of the later duplicate is
// not taken over.
test('an address written in two ways is a recipient once, and a missing name is replaced by the address', () => {
  const to = [{ address: ' Ann@Y.example ' }, { address: 'ann@y.example', name: 'Ann' }];
  expect(getReplyRecipients({ from: me, to }, 'reply', own).to).toEqual([
    { name: 'Ann@Y.example', address: 'Ann@Y.example' },
  ]);
});

const reply = { mailbox: 'd', id: 1, action: 'replyAll' };
const forward = { mailbox: 'd', id: 2, action: 'forward' };
const other = { mailbox: 'd', id: 3 };

// A listed link with a fitting action wins. The single reference has no usable action, so it
// counts only for a reply, and only if a list exists that doesn't contain it: `other` is found
// beside an empty list but not without a list.
test.each([
  ['reply', { draftReferences: [forward, reply] }, reply],
  ['forward', { draftReferences: [reply, forward] }, forward],
  ['forward', { draftReferences: [reply], draftReference: other }, null],
  ['reply', { draftReferences: [forward], draftReference: forward }, null],
  ['reply', { draftReferences: [], draftReference: other }, other],
  ['reply', { draftReference: other }, null],
] as const)('%s to a message with %j continues the draft %j', (action, message, link) => {
  expect(pickDraftReference(message as Parameters<typeof pickDraftReference>[0], action)).toEqual(link);
});

// The app's own scheme must match exactly. The web address may end in a slash, a query or a
// fragment, but a longer path, a longer word or capitals in the host don't match.
test.each([
  ['vorlixmail://change-password', true],
  ['vorlixmail://change-password/', false],
  ['https://vorlix.example/app/', true],
  ['https://vorlix.example/app?from=mail', true],
  ['https://vorlix.example/app#top', true],
  ['https://vorlix.example/app/settings', false],
  ['https://vorlix.example/apple', false],
  ['https://VORLIX.example/app', false],
])('%s leads to the change of the password: %s', (url, expected) => {
  expect(isChangePasswordUrl(url)).toBe(expected);
});
