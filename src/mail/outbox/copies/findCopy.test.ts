/*
 * Tests the search for a lost letter at two levels. The first table runs `findCopy` against a
 * folder that holds a single message, and each case bends one part of that setup: the message, the
 * bytes of its file, the seal or the named copies. The second table runs `readSince` alone over
 * four pages, and checks both the requests it makes and the number of rows it keeps.
 */
import { expect, test } from 'vitest';
import type { FullMessage } from '@/mail/records';
import { getFingerprint } from '../files/fingerprint';
import { getMarkOfMessage } from '../requests/letterMark';
import { type CopySearch, findCopy } from './findCopy';
import { readSince } from './readSince';

const MENU = btoa('soup');
/**
 * 16 characters repeated 8 times make 128, so the 64 characters of a seal are a real beginning and
 * not the whole text.
 */
const CIPHER_TEXT = '0b1ab0e25403b16f'.repeat(8);

/** The letter as it would be in Sent Mail. */
const lost: FullMessage = {
  id: 7,
  mailbox: 'sent',
  subject: 'Lunch?',
  intro: '',
  idate: '2027-01-01T12:00:01Z',
  date: '2027-01-01T12:00:01Z',
  from: { name: 'Alice', address: 'alice@vorlix.example' },
  to: [{ name: 'Dana', address: 'dana@fox.example' }],
  html: ['<p>At one?</p>'],
  attachments: [{ id: 'stored', filename: 'menu.txt', size: 4, contentType: 'text/plain' }],
};
/**
 * Without `encryptedContent`, the cipher text is taken from `text`. For such a message the seal
 * decides, and neither marks nor files are compared.
 */
const sealed = { encryptionType: 'v2v', text: CIPHER_TEXT } as const;

interface Other {
  message?: Partial<FullMessage>;
  file?: string;
  seal?: string;
  isKnown?: boolean;
}

test.each<[string, boolean, Other]>([
  ['that says the same', true, {}],
  ['with another text', false, { message: { html: ['<p>At two?</p>'] } }],
  ['to somebody else', false, { message: { to: [{ name: 'Dana', address: 'dana@wolf.example' }] } }],
  ['with another file of the same name and size', false, { file: btoa('fish') }],
  ['that was there long before', false, { message: { idate: '2027-01-01T11:00:00Z' } }],
  ['that the service has named as another letter’s', false, { isKnown: true }],
  ['that is sealed as ours was', true, { message: sealed, seal: CIPHER_TEXT.slice(0, 64) }],
  ['that is sealed in another way', false, { message: sealed, seal: 'c0ffee00'.repeat(8) }],
  ['that is sealed, as ours was not', false, { message: sealed }],
])('a message %s counts as the lost letter: %s', async (_which, isFound, other) => {
  const message = { ...lost, ...other.message };
  const requests = {
    // The message serves as its own row. No `nextCursor` comes with it, so the search ends after
    // one page.
    readFolder: async () => ({ results: [message] }),
    readMessage: async () => message,
    // The stored file has the id `stored` and the letter's has `own`, so the ids can't match and
    // the bytes must be read. Both contents have four characters, which leaves the fingerprint to
    // tell them apart.
    readAttachment: async () => other.file ?? MENU,
  } as unknown as CopySearch['requests'];
  const named = { has: () => other.isKnown === true, add: () => {} };
  const copy = await findCopy({ requests, named }, 'sent', {
    subject: 'Lunch?',
    since: Date.parse('2027-01-01T12:00:00Z'),
    marks: [getMarkOfMessage(lost)],
    seal: other.seal,
    files: [{ id: 'own', filename: 'menu.txt', fingerprint: await getFingerprint(MENU) }],
  });
  expect(copy).toEqual(isFound ? expect.objectContaining({ id: '7', mailbox: 'sent' }) : null);
});

const toRows = (times: string[]) => times.map((time) => ({ ...lost, idate: `2027-01-01T${time}:00Z` }));
const PAGES = [
  toRows(['15:00', '14:00']),
  toRows(['13:00', '12:30']),
  toRows(['12:10', '11:00']),
  toRows(['10:00']),
];

// With 12:00 as the limit, the third page ends with a row of 11:00, so the fourth isn't requested:
// 2 + 2 + 1 rows remain. Without a time, a subject leads through all four pages to 7 rows, and a
// blank one stops after the first 2.
test.each([
  [
    'goes back to the time of the request',
    '2027-01-01T12:00:00Z',
    'Lunch?',
    [{}, { cursor: '1' }, { cursor: '2' }],
    5,
  ],
  [
    'asks for the subject if that time is unknown',
    '',
    'Lunch?',
    ['', '1', '2', '3'].map((cursor) => ({ search: 'Lunch?', ...(cursor && { cursor }) })),
    7,
  ],
  ['looks at the newest messages if nothing is known', '', ' ', [{}], 2],
])('the search %s', async (_what, time, subject, asked, found) => {
  const queries: object[] = [];
  const readFolder = async ({ mailbox, ...query }: { mailbox: string; cursor?: string }) => {
    // `search` and `cursor` may be present but undefined here. `toEqual` ignores such keys, so
    // `{}` matches the first request.
    queries.push(query);
    const page = Number(query.cursor ?? 0);
    return { total: 7, results: PAGES[page]!, ...(page < 3 && { nextCursor: String(page + 1) }) };
  };
  const rows = await readSince({ readFolder }, 'sent', { subject, since: Date.parse(time) || 0 });
  expect([queries, rows.length]).toEqual([asked, found]);
});
