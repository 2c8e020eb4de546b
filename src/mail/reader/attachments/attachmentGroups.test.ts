/*
 * Checks which attachments of a thread are listed, in what order, and which pictures are fetched
 * ahead. The fixtures use a file's name as its id, so `HTML`, which refers to "attachment:in.png",
 * shows the picture `inText` in its text. Cases differ from that picture in one or two properties
 * and show which of them brings a file back into the list.
 */
import { expect, test } from 'vitest';
import type { FullMessage, MessageAttachment } from '@/mail/records';
import { buildAttachmentGroups, type KnownThreadMessage, listFiles } from './attachmentGroups';
import { isPrefetchableImage } from './imagePrefetch';

const MIB = 1024 * 1024;
const file = (filename: string, more: Partial<MessageAttachment> = {}): MessageAttachment => ({
  id: filename,
  filename,
  size: 10,
  contentType: 'text/plain',
  ...more,
});
const inline = { disposition: 'inline', cid: 'c', contentType: 'image/png' } as const;
const inText = file('in.png', inline);
const HTML = '<img src="attachment:in.png">';
/**
 * The id becomes the day of the month, so a higher id means a newer message; it must stay a single
 * digit for the date to parse.
 */
const row = (id: number, attachments: MessageAttachment[] = []): FullMessage => ({
  id,
  mailbox: 'inbox',
  idate: `2026-03-0${id}T10:00:00.000Z`,
  date: '',
  from: { name: '', address: `${id}@x.example` },
  subject: '',
  intro: '',
  html: [HTML],
  attachments,
});

test('a thread lists the open message’s files first, then the others’, newest first', () => {
  const current = {
    mailboxId: 'inbox',
    messageId: '9',
    senderName: 'Me',
    date: '',
    attachments: [inText, file('a')],
    html: HTML,
  };
  // Of the five rows, 3 failed to load and 4 holds just a picture that its text shows, so both
  // vanish. Row 2 is still unknown and stays as a loading group. The rest are sorted by day: 5, 2,
  // 1. Their names are empty, so the address stands in for the sender.
  const rows = [row(1), row(2), row(3), row(4), row(5)];
  const known: KnownThreadMessage[] = [
    row(1, [file('b')]),
    undefined,
    'failed',
    row(4, [inText]),
    row(5, [inText, file('c')]),
  ];
  const groups = buildAttachmentGroups(current, rows, known);
  expect(
    groups.map(({ senderName, loading, attachments }) => [
      senderName,
      loading ? 'loading' : attachments.map(({ fileName }) => fileName),
    ]),
  ).toEqual([
    ['Me', ['a']],
    ['5@x.example', ['c']],
    ['2@x.example', 'loading'],
    ['1@x.example', ['b']],
  ]);
  // With the shown picture as its sole file, the open message gets no group at all rather than an
  // empty one.
  expect(buildAttachmentGroups({ ...current, attachments: [inText] }, [], [])).toEqual([]);
});

// The last column holds the names that remain listed. The file "in" has neither a type nor an
// extension, so nothing marks it as a picture and it is listed although the text names it.
test.each([
  ['a picture of the text', inText, HTML, []],
  ['one of a text that is sealed', inText, null, []],
  ['one that came with the message', { ...inText, content: 'aGk=' }, HTML, []],
  ['one that the text does not name', inText, '<p>a</p>', ['in.png']],
  ['one that is too large for the text', { ...inText, size: 4 * MIB }, HTML, ['in.png']],
  ['a picture without a type', { ...inText, contentType: 'application/octet-stream' }, HTML, []],
  ['a file without a type', { ...inText, filename: 'in', contentType: '' }, HTML, ['in']],
  ['a document that a program put into the text', file('a.pdf', inline), HTML, ['a.pdf']],
])('lists %s where it can be opened', (_, attachment, html, files) => {
  expect(listFiles([attachment], html).map(({ filename }) => filename)).toEqual(files);
});

// The limit is inclusive: exactly 5 MiB is fetched and one byte more isn't. A size of 0 counts as
// unknown and is refused.
test.each([
  ['a picture of 5 MiB', { size: 5 * MIB }, true],
  ['a larger one', { size: 5 * MIB + 1 }, false],
  ['one without a size', { size: 0 }, false],
  ['one that came with the message', { content: 'aGk=' }, false],
  ['no picture', { filename: 'a.txt', contentType: 'text/plain' }, false],
])('%s is fetched ahead: %o %s', (_case, more, expected) => {
  expect(isPrefetchableImage(file('a.png', { contentType: 'image/png', ...more }))).toBe(expected);
});
