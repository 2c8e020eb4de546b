/*
 * Checks the texts a row derives from its message: whom it is about, what stands in for an
 * encrypted preview, which code it offers and where a search matches. The cases of the summary and
 * code tables are small changes laid over one shared `row`.
 */
import { expect, test } from 'vitest';
import { findFreshCode } from './freshCode';
import { splitAtMatches } from './highlight';
import type { MailRowItemProps } from './MailRowItem';
import { getEncryptedPreview, getRowSummary } from './rowTexts';

/**
 * The recipient's address and the alias differ in letter case on purpose of the match: Sales must
 * still read as "me".
 */
const row: MailRowItemProps = {
  sender: { name: 'Ann', address: 'ann@example.com' },
  recipients: [{ name: 'Sales', address: 'SALES@example.com' }],
  ccRecipients: [{ name: 'Zoe', address: 'zoe@example.com' }],
  userAddress: 'ann@example.com',
  aliases: [{ address: 'sales@example.com' }],
  subject: 'Your code',
  preview: 'The code is 482913, valid for 10 minutes',
  time: '2025-03-14T10:00:00.000Z',
};

// Without a ready summary, Sent and Drafts list the recipients and then the copies, hence "me,
// Zoe". An empty list falls back to the writer, and then "To: " is left out as well. A name that
// is itself some other address gives way to the real one.
test.each<[string, Partial<MailRowItemProps>, string]>([
  ['in the inbox', {}, 'Ann'],
  ['without a name', { sender: { name: '', address: 'x@example.com' } }, 'x@example.com'],
  [
    'under a colleague’s address',
    { sender: { name: 'mia@acme.example', address: 'x@example.com' } },
    'x@example.com',
  ],
  ['in Sent', { isSentFolder: true }, 'To: me, Zoe'],
  ['in Drafts', { isDraftsFolder: true }, 'me, Zoe'],
  ['a draft without recipients', { isDraftsFolder: true, recipients: [], ccRecipients: [] }, 'me'],
  [
    'the ready summary',
    { isSentFolder: true, recipientsSummary: 'Bob', senderSummary: 'me', recipients: [] },
    'To: Bob',
  ],
  [
    'no recipients, with a ready summary',
    { isSentFolder: true, recipientsSummary: '', senderSummary: 'me', recipients: [] },
    'me',
  ],
])('a row is about: %s', (_case, change, summary) => {
  expect(getRowSummary({ ...row, ...change })).toBe(summary);
});

// Received password mail yields undefined, which leaves the row its own preview.
test.each([
  ['v2v', true, 'You have sent Vorlix Secured message'],
  ['password', true, 'You have sent encrypted message'],
  ['file', true, 'You have sent encrypted file'],
  ['v2v', false, 'Vorlix Secured message'],
  ['password', false, undefined],
  [undefined, true, undefined],
] as const)('encryption %s, sent: %s', (type, isSent, preview) => {
  expect(getEncryptedPreview(type, isSent)).toBe(preview);
});

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;

// Both limits are inclusive. The shared preview grants 10 minutes, so one millisecond more ends
// the offer; without a stated time the code lasts exactly one day.
test.each<[string, Partial<MailRowItemProps>, number, string | undefined]>([
  ['is offered', {}, 5 * MINUTE, '482913'],
  ['has run out', {}, 10 * MINUTE + 1, undefined],
  ['says nothing of its time', { preview: 'The code is 482913' }, DAY, '482913'],
  ['is older than a day', { preview: 'The code is 482913' }, DAY + 1, undefined],
  ['came at an unknown time', { time: 'soon' }, 0, undefined],
  ['is an impostor’s', { isSuspicious: true }, 0, undefined],
  ['is encrypted', { encryptionType: 'password' }, 0, undefined],
  ['was sent', { isSentFolder: true }, 0, undefined],
  ['is a draft', { isDraftsFolder: true }, 0, undefined],
])('a code that %s', (_case, change, age, code) => {
  // The age counts from the shared row's time, not the changed one. So for "soon" the present is
  // still a number and only the message's own date is NaN, which fails the window check.
  expect(findFreshCode({ ...row, ...change }, Date.parse(row.time) + age)).toBe(code);
});

// The search is trimmed, and its dot is literal, so "axb" stays unmarked. For "aaa" the split also
// gives empty pieces between the matches; they are dropped only after their index has told matches
// from the rest.
test.each([
  ['A.b and axb', 'a.B ', ['[A.b]', ' and axb']],
  ['2+2=4 (two)', '(two)', ['2+2=4 ', '[(two)]']],
  ['aaa', 'a', ['[a]', '[a]', '[a]']],
  ['abc', '  ', ['abc']],
  ['abc', undefined, ['abc']],
])('"%s" marked for "%s"', (text, searched, pieces) => {
  const marked = splitAtMatches(text, searched).map((piece) =>
    piece.isMatch ? `[${piece.text}]` : piece.text,
  );
  expect(marked).toEqual(pieces);
});
