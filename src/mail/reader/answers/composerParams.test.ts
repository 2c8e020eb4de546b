/*
 * Checks what the composer receives for replies and forwards, starting from one loaded message
 * that each test varies by copying. `toMatchObject` compares only the listed fields, so a new
 * field in the parameters doesn't break these tests.
 */
import { expect, test } from 'vitest';
import type { FullMessage } from '@/mail/records';
import { getMobileForwardSubject, getMobileReplySubject } from './answerSubjects';
import { buildForwardParams, buildReplyParams } from './composerParams';

/**
 * The first file has neither a content type nor bytes, the second has both, so the two together
 * cover the defaults and the copied values.
 */
const full: FullMessage = {
  id: 90,
  mailbox: 'inbox',
  thread: 't1',
  idate: '2026-03-05T10:00:00.000Z',
  date: '2026-03-05T09:59:00.000Z',
  from: { name: 'Mira', address: 'mira@x.example' },
  to: [{ name: '', address: 'alice@vorlix.example' }],
  subject: 'Invoice',
  intro: 'one',
  html: ['<p>one</p>'],
  msgid: '<1@x>',
  address: 'ad_alice',
  attachments: [
    { id: 'a', filename: 'a.pdf', size: 5, contentType: '' },
    { id: 'b', filename: 'b.txt', size: 2, contentType: 'text/plain', content: 'aGk=' },
  ],
};
const answered = { row: full, full, details: null };

test('an answer refers to the answered message, and one to user-to-user mail is encrypted, too', () => {
  // Both copies are marked because the type is read from the loaded message first and from the row
  // second.
  const sealed = { ...full, encryptionType: 'v2v' as const };
  const { mode, data } = buildReplyParams({ ...answered, row: sealed, full: sealed }, 'reply', new Set());
  expect(mode).toBe('reply');
  expect(data).toMatchObject({
    replyToId: '90',
    mailboxId: 'inbox',
    threadId: 't1',
    referenceMsgid: '<1@x>',
    replyFromAddressId: 'ad_alice',
    to: [{ name: 'Mira', address: 'mira@x.example' }],
    subject: 'Re: Invoice',
    originalHtml: '<p>one</p>',
    originalEncryptionType: 'v2v',
    forceV2V: true,
  });
});

test('an answer to a message without HTML quotes its plain text line by line', () => {
  // The empty HTML list makes the body fall back to `text`, which in turn wins over the intro
  // "one". The expected result shows that `<` is escaped while the inserted line break stays
  // markup.
  const plain = { ...full, html: [], text: '1 < 2\nyes' };
  const { data } = buildReplyParams({ ...answered, full: plain }, 'replyAll', new Set());
  expect(data?.body).toBe('<p>1 &lt; 2<br>yes</p>');
});

test('forwarded files carry their bytes or name the message that has them', () => {
  // The recipient has an empty name, so the address takes its place.
  expect(buildForwardParams(answered).data).toMatchObject({
    subject: 'Fwd: Invoice',
    originalTo: [{ name: 'alice@vorlix.example', address: 'alice@vorlix.example' }],
    attachments: [
      { id: 'a', mimeType: 'application/octet-stream', source: { mailboxId: 'inbox', messageId: '90' } },
      { id: 'b', content: 'aGk=' },
    ],
  });
});

// An existing prefix is recognised in any case and kept as written. "FW:" counts as a forward mark
// but not as a reply mark, so a reply still puts "Re:" before it.
test.each([
  ['', 'Re:', 'Fwd:'],
  ['(No subject)', 'Re:', 'Fwd:'],
  ['no subject', 'Re: no subject', 'Fwd: no subject'],
  [' RE : Hi ', 'RE : Hi', 'Fwd: RE : Hi'],
  ['FW: Hi', 'Re: FW: Hi', 'FW: Hi'],
  ['x'.repeat(600), `Re: ${'x'.repeat(508)}`, `Fwd: ${'x'.repeat(507)}`],
])('%j is answered as %j and forwarded as %j', (subject, reply, forward) => {
  expect([getMobileReplySubject(subject), getMobileForwardSubject(subject)]).toEqual([reply, forward]);
});
