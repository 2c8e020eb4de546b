/*
 * Checks how a message and its optional decrypted content become the details that the reader
 * shows. The cases share one plain message, which `read` varies, and cover the choice of the text,
 * the null result for sealed mail, and which envelope fields a decrypted record may replace.
 */
import { expect, test } from 'vitest';
import type { FullMessage } from '@/mail/records';
import { buildEmailDetailsFromMessage } from './displayRecord';

/**
 * The empty sender name and subject are deliberate: they bring out the fallbacks to the address
 * and to "(No subject)".
 */
const message: FullMessage = {
  id: 7,
  mailbox: 'inbox',
  idate: '2026-03-05T10:00:00.000Z',
  date: '2026-03-05T09:59:00.000Z',
  from: { name: '', address: 'ivan@petrov.example' },
  to: [{ name: 'Alice', address: 'alice@vorlix.example' }],
  subject: '',
  intro: '',
  html: ['<p>one</p>', '<p>two</p>'],
  text: 'one < two',
};
const read = (change: Partial<FullMessage>, content: string | null = null) =>
  buildEmailDetailsFromMessage({ ...message, ...change }, content);

// `{"html":""}` fails the schema's minimum length, so no record results and the content itself is
// shown. `{"html":" "}` passes, but its text is blank, so the entire JSON is escaped and shown as
// plain text.
test.each([
  ['its parts in one', {}, null, '<p>one</p><p>two</p>'],
  [
    'its plain text where it has no other',
    { html: [' '] },
    null,
    '<div style="white-space: pre-wrap; unicode-bidi: plaintext;">one &lt; two</div>',
  ],
  ['what was sealed', { encryptionType: 'v2v' }, '<p>secret</p>', '<p>secret</p>'],
  ['the text of a sealed record', { encryptionType: 'password' }, '{"html":["a","b"]}', 'ab'],
  ['a sealed record without a text as it is', { encryptionType: 'password' }, '{"html":""}', '{"html":""}'],
  [
    'a sealed record with a blank text in full',
    { encryptionType: 'password' },
    `{"html":" ","subject":"'"}`,
    '<div style="white-space: pre-wrap; unicode-bidi: plaintext;">{&quot;html&quot;:&quot; &quot;,&quot;subject&quot;:&quot;&#39;&quot;}</div>',
  ],
] as const)('a message shows %s', (_case, change, content, html) => {
  expect(read(change as Partial<FullMessage>, content)?.html).toBe(html);
});

test('a sealed message has no details before it is decrypted', () => {
  expect(read({ encryptionType: 'v2v', text: 'a1:b2', html: ['a1:b2'] })).toBeNull();
});

test('subject and recipients come from the decrypted record, but never the sender', () => {
  // `cc` is a string where a list is expected: that field alone counts as missing, and the rest of
  // the record still applies.
  const record = {
    html: '<p>x</p>',
    subject: 'Inside',
    from: { name: 'Your bank', address: 'bank@bank.example' },
    to: [{ name: '', address: 'bob@vorlix.example' }],
    cc: 'nobody',
  };
  expect(read({ encryptionType: 'password' }, JSON.stringify(record))).toMatchObject({
    from: { name: 'ivan@petrov.example', address: 'ivan@petrov.example' },
    to: [{ name: 'bob@vorlix.example', address: 'bob@vorlix.example' }],
    cc: [],
    subject: 'Inside',
  });
  expect(read({})?.subject).toBe('(No subject)');
});

// An empty name, one that shows nothing visible, and one that is itself a different address.
test.each(['', ' \u200b\u2800', 'service@bank.example'])(
  'a sender who calls himself %j is called by his address',
  (name) => {
    const from = { name, address: 'ivan@petrov.example' };
    expect(read({ from })?.from.name).toBe('ivan@petrov.example');
  },
);
