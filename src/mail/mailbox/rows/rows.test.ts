/*
 * Checks what the list relies on when it draws and refreshes rows: when two records count as
 * looking alike, how dates and people read, which senders pose as the service, and how a raw
 * record becomes a list item. The comparison and normalizing tests spread their changes over the
 * shared `row`, so each case states only what differs.
 */
import { afterEach, describe, expect, test, vi } from 'vitest';
import { areMessageListsEquivalent, buildMessageRowSignature } from '@/mail/lists/rowSignature';
import { collectOwnAddresses, formatRecipientsSummary } from '@/mail/people/people';
import type { MessageRow } from '@/mail/records';
import { checkEmailForSuspicious } from '@/mailSafety/suspiciousSender';
import { formatMailTime } from '@/ui/dates/mailTime';
import { normalizeEmailItem } from './emailListItem';

const row: MessageRow = {
  id: 7,
  mailbox: 'inbox',
  thread: 't7',
  threadSize: 2,
  idate: '2025-01-30T10:00:00Z',
  date: '2025-01-30T10:00:00Z',
  from: { name: 'Ann', address: 'ann@example.com' },
  to: [{ name: 'Bob', address: 'bob@example.com' }],
  subject: 'Hello',
  intro: 'Hi',
  seen: false,
  attachments: [{ id: 'a', filename: 'a.txt', size: 3, contentType: 'text/plain' }],
  draftIds: [1],
};

describe('two rows', () => {
  // The last value tells whether the change is invisible in the list. The storing time and a
  // recipient's name do not count as a difference, while flags, subject, file size and draft ids
  // do.
  test.each<[string, Partial<MessageRow>, boolean]>([
    ['the time of storing', { idate: '2025-01-31T10:00:00Z' }, true],
    ['a recipient’s name', { to: [{ name: 'Robert', address: 'bob@example.com' }] }, true],
    ['a flag', { answered: true }, false],
    ['the subject', { subject: 'Hello!' }, false],
    ['a file’s size', { attachments: [{ ...row.attachments![0]!, size: 4 }] }, false],
    ['a draft', { draftIds: [1, 2] }, false],
  ])('that differ in %s look alike: %s', (_, change, isAlike) => {
    const other = { ...row, ...change };
    expect(buildMessageRowSignature(other) === buildMessageRowSignature(row)).toBe(isAlike);
    // The first pair is identical, so the comparison has to go on to the second one to notice a
    // change.
    expect(areMessageListsEquivalent([row, row], [row, other])).toBe(isAlike);
  });

  // Two missing lists are equal, but a missing list does not equal a filled one.
  test('are compared as lists of one length', () => {
    expect(areMessageListsEquivalent([], [])).toBe(true);
    expect(areMessageListsEquivalent(undefined, undefined)).toBe(true);
    expect(areMessageListsEquivalent([row], undefined)).toBe(false);
    expect(areMessageListsEquivalent([row], [row, row])).toBe(false);
  });
});

describe('the time of a row', () => {
  // The cases below fake the clock, which would otherwise stay fixed for later tests.
  afterEach(() => vi.useRealTimers());

  // Dates are made from local parts, so the expected clock times hold in any time zone; months
  // count from 0, so 2 is March. The same day shows the time, the same year day and month, even
  // for a date still to come, and another year is added in full. Text that is no date comes back
  // unchanged.
  test.each([
    ['', ''],
    ['soon', 'soon'],
    [new Date(2025, 2, 14, 9, 5).toISOString(), '09:05'],
    [new Date(2025, 2, 14, 0, 0).toISOString(), '00:00'],
    [new Date(2025, 2, 3, 23, 40).toISOString(), '3 Mar'],
    [new Date(2025, 11, 24).toISOString(), '24 Dec'],
    [new Date(2023, 2, 14, 12, 0).toISOString(), '14 Mar 2023'],
  ])('%s reads "%s" on 14 March 2025', (date, text) => {
    vi.useFakeTimers({ now: new Date(2025, 2, 14, 18, 0) });
    expect(formatMailTime(date)).toBe(text);
  });
});

// Own addresses match in any letter case, and an alias without an address is ignored.
test('the user is "me" in a row, under any of their addresses', () => {
  const own = collectOwnAddresses('Ann@example.com', [{ address: 'sales@example.com' }, {}]);
  const people = [
    { name: 'Ann', address: 'SALES@example.com' },
    { name: '', address: 'bob@example.com' },
    { name: '', address: '' },
    { name: 'Cleo', address: 'cleo@example.com' },
    { name: 'help@bank.example', address: 'eve@evil.example' },
  ];
  // A recipient with neither name nor address leaves an empty place between the commas. The last
  // one's name is a different address, so the real address is shown instead.
  expect(formatRecipientsSummary(people, own)).toBe('me, bob@example.com, , Cleo, eve@evil.example');
  expect(formatRecipientsSummary([], own)).toBe('');
});

// Official addresses match whole and in any case, while the payment domain covers every mailbox
// but not its subdomains. The quoted case holds two at signs, and the last one decides the domain.
// Digits for letters, a zero-width space and a Cyrillic letter do not hide the claimed name.
// Without a name or an address there is nothing to judge.
test.each([
  ['VORLIX Mail Support', 'help@vorlix-mail.example.net', true],
  ['Vorlix Mail', 'Support@vorlix.example', false],
  ['Vorlix Mail', 'someone@vorlix.example', true],
  ['Vorlix Mail billing', 'receipts@payments.example', false],
  ['Vorlix Mail billing', 'receipts@eu.payments.example', true],
  ['Vorlix Mail billing', '"x@payments.example"@evil.example', true],
  ['V0rIix\u200b - M\u0430il', 'eve@evil.example', true],
  ['Ann', 'ann@example.com', false],
  ['', 'help@evil.example', false],
  ['Vorlix Mail', '', false],
])('%s <%s> poses as the service: %s', (name, address, isSuspicious) => {
  expect(checkEmailForSuspicious({ name, address })).toBe(isSuspicious);
  // The repeated call fails if the check carries state from one call to the next, as a global
  // regular expression does with `lastIndex`.
  expect(checkEmailForSuspicious({ name, address })).toBe(isSuspicious);
});

describe('a row of the list', () => {
  // The sender in `row` is the user, so an unchanged record is the user's own mail.
  const normalize = (message: Partial<MessageRow>) =>
    normalizeEmailItem({
      aliases: [{ address: 'sales@example.com' }],
      message: { ...row, ...message },
      userAddress: 'ann@example.com',
    });

  test('shows what a record lacks', () => {
    // An id of 0 counts as missing.
    expect(normalize({ id: 0 })).toBeNull();
    expect(normalize({ subject: '', to: undefined, attachments: undefined })).toMatchObject({
      id: '7',
      subject: '(No subject)',
      recipients: [],
      recipientsSummary: '',
      senderSummary: 'me',
      attachments: [],
      isStarred: false,
    });
  });

  // Sizes are rounded to whole kilobytes: 1536 / 1024 = 1.5 gives 2, 512 gives 1, and an unknown
  // size 0. A name ending in a dot has an empty extension and falls back to "file"; one without a
  // dot is its own extension.
  test.each([
    ['budget.xlsx', 1536, 'xlsx', '2 KB'],
    ['notes.', 512, 'file', '1 KB'],
    ['constructor', undefined, 'constructor', '0 KB'],
  ])('names the file %s of %s bytes', (filename, size, fileType, fileSize) => {
    const attachment = { id: 'a', filename, size: size as number, contentType: '' };
    expect(normalize({ attachments: [attachment] })?.attachments).toEqual([
      { id: 'a', fileName: filename, fileType, fileSize },
    ]);
  });

  // The sales address is only an alias, so the first two cases also show that aliases count as the
  // user. The draft flag then replaces the wording for sent mail with a neutral one.
  test('tells password mail that the user sent from what came in and what is still a draft', () => {
    const preview = (address: string, isDraft?: true) =>
      normalize({ encryptionType: 'password', from: { name: '', address }, isDraft })?.preview;
    expect(preview('sales@example.com')).toBe('You have sent encrypted message.');
    expect(preview('sales@example.com', true)).toBe('Encrypted message');
    expect(preview('bob@example.com')).toBe('You have received an encrypted message');
  });
});
