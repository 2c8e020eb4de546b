/*
 * Pins what the mail readers promise: valid input comes back as the very same object, damaged
 * fields are repaired or dropped, and only a missing key field or list makes a record unreadable.
 */
import { expect, test } from 'vitest';
import { readMessage, readPage, readRow } from './readMail';

const ANN = { name: 'Ann', address: 'ann@example.com' };
/**
 * No reader describes `isNewToUs`, so its null must neither be removed nor cause a copy.
 */
const ROW = {
  id: 7,
  mailbox: 'inbox',
  thread: 't',
  threadSize: 2,
  from: ANN,
  to: [ANN],
  seen: false,
  idate: '2027-01-01T10:00:00.000Z',
  date: '2027-01-01T10:00:00.000Z',
  subject: '',
  intro: 'Hello',
  attachments: [{ id: 'a1', filename: 'a.pdf', size: 3, contentType: 'application/pdf' }],
  isNewToUs: null,
};

// `toBe` compares identity, so a needless copy fails here even if its content is equal.
test('valid mail stays the same object', () => {
  expect(readRow(ROW)).toBe(ROW);
  const page = { total: 1, results: [ROW], nextCursor: 'c' };
  expect(readPage(page)).toBe(page);
  const message = { ...ROW, html: ['<p>Hi</p>'], reference: { mailbox: 'inbox', id: 6, action: 'reply' } };
  expect(readMessage(message)).toBe(message);
});

test.each([
  [{ subject: 2024 }, { subject: '2024' }],
  [
    { subject: null, intro: undefined, from: null },
    { subject: '', intro: '', from: { name: '', address: '' } },
  ],
  [{ subject: { text: 'Hi' } }, { subject: '' }],
  [{ from: { name: null, address: 'a@b.example' } }, { from: { name: '', address: 'a@b.example' } }],
  [{ id: '7', threadSize: '2' }, {}],
  [{ idate: 1798797600000 }, {}],
  [{ date: Number.MAX_VALUE }, { date: '' }],
  [{ seen: 0 }, {}],
  [{ to: [null, ANN, 'Ann'] }, {}],
  [{ to: 'Ann' }, { to: undefined }],
  [{ attachments: [{}, ...ROW.attachments] }, {}],
  [{ encryptionType: null }, {}],
])('a row with %j is read as one with %j', (sent, read) => {
  // Both sides are laid over ROW, so `{}` means that the repaired row equals ROW. `toEqual` treats
  // an undefined property like a missing one, which covers fields that the reader deletes.
  expect(readRow({ ...ROW, ...sent })).toEqual({ ...ROW, ...read });
});

test('an unreadable row is left out, and the rest of its page stays', () => {
  const results = [ROW, null, 'row', { ...ROW, id: 'x' }, { ...ROW, mailbox: undefined }, { ...ROW, id: 8 }];
  // Four of the six rows lack a readable id or mailbox, so the total falls from 40 to 36.
  expect(readPage({ total: 40, results, nextCursor: 12 })).toEqual({
    total: 36,
    results: [ROW, { ...ROW, id: 8 }],
    nextCursor: '12',
  });
  expect([readPage(null), readPage({ total: 1 }), readPage({ results: {} })]).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
});

test.each([
  [7, '7'],
  [
    ['a', null, 7],
    ['a', '7'],
  ],
  [{}, undefined],
])('the text %j of a message is read as %j', (html, read) => {
  expect(readMessage({ ...ROW, html })?.html).toEqual(read);
});
