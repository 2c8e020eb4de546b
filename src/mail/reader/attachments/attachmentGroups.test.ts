import { expect, test } from 'vitest';
import type { FullMessage, MessageAttachment } from '@/mail/records';
import { buildAttachmentGroups, type KnownThreadMessage } from './attachmentGroups';
import { isPrefetchableImage } from './imagePrefetch';

const MIB = 1024 * 1024;
const file = (filename: string, more: Partial<MessageAttachment> = {}): MessageAttachment => ({
  ...{ id: filename, filename, size: 10, contentType: 'text/plain' },
  ...more,
});
const inText = file('in.png', { disposition: 'inline', cid: 'c' });
const row = (id: number, attachments: MessageAttachment[] = []): FullMessage => ({
  id,
  mailbox: 'inbox',
  idate: `2026-03-0${id}T10:00:00.000Z`,
  date: '',
  from: { name: '', address: `${id}@x.example` },
  subject: '',
  intro: '',
  attachments,
});

test('a thread lists the open message’s files first, then the others’, newest first', () => {
  const current = {
    mailboxId: 'inbox',
    messageId: '9',
    senderName: 'Me',
    date: '',
    attachments: [inText, file('a')],
  };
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
  expect(buildAttachmentGroups({ ...current, attachments: [inText] }, [], [])).toEqual([]);
});

test.each([
  ['a picture of 5 MiB', { size: 5 * MIB }, true],
  ['a larger one', { size: 5 * MIB + 1 }, false],
  ['one without a size', { size: 0 }, false],
  ['one that came with the message', { content: 'aGk=' }, false],
  ['no picture', { filename: 'a.txt', contentType: 'text/plain' }, false],
])('%s is fetched ahead: %o %s', (_case, more, expected) => {
  expect(isPrefetchableImage(file('a.png', { contentType: 'image/png', ...more }))).toBe(expected);
});
