/*
 * Checks what the route's data puts into the composer for each mode: which fields are filled, and
 * how people, files, quotes and encryption come over. The head and the text are hydrated by
 * separate functions; a helper runs both and merges their fields, so the expectations describe the
 * whole form.
 */
import { expect, test } from 'vitest';
import type { ComposerData, ComposerMode } from '@/mail/routeParams';
import { hydrateHead, hydrateText } from './hydrateComposer';

const ann = { name: 'Ann', address: 'ann@example.com' };
const bob = { name: 'Bob', address: 'bob@example.com' };
/**
 * A fixed time, which a quote takes as its date when the data has no originalDate.
 */
const NOW = new Date('2026-03-05T15:07:00Z');
/**
 * Passes no password, so hydrateHead uses its default, an empty one.
 */
const hydrate = (mode: ComposerMode, data: ComposerData) => {
  const { form, encryption } = hydrateHead(mode, data);
  return { form: { ...form, ...hydrateText(mode, data, NOW) }, encryption };
};
/**
 * Fills the fields of people, subject, text and files at once, so that the list for each mode also
 * shows what the mode ignores: a reply drops cc, bcc and the attachments.
 */
const everything: ComposerData = {
  to: [ann],
  cc: [bob],
  bcc: [ann],
  subject: 'Re: Tea',
  body: '<p>Tea?</p>',
  originalHtml: '<p>Tea?</p>',
  originalFrom: ann,
  originalDate: '2026-03-01T10:00:00Z',
  attachments: [{ id: 'a', name: 'tea.bin', size: 3, content: 'AAAA' }],
};

test.each<[ComposerMode, string[]]>([
  ['new', ['bcc', 'cc', 'subject', 'to']],
  ['reply', ['blockquoteHtml', 'subject', 'to']],
  ['replyAll', ['blockquoteHtml', 'cc', 'subject', 'to']],
  ['forward', ['attachments', 'blockquoteHtml', 'subject']],
  ['draft', ['attachments', 'bcc', 'blockquoteHtml', 'cc', 'html', 'subject', 'to']],
])('%s fills %j', (mode, fields) => {
  // Keys count even when their value is null. The draft's body has no quote, yet blockquoteHtml is
  // listed, because splitting a draft sets it in any case. Sorting makes the order of filling
  // irrelevant.
  expect(Object.keys(hydrate(mode, everything).form).sort()).toEqual(fields);
});

test('people and files become those of the form', () => {
  // Only a draft has its addresses checked, so 'bob' becomes invalid here; in another mode it
  // would count as valid.
  const { form } = hydrate('draft', { ...everything, cc: [{ name: 'Bob', address: 'bob' }] });
  expect(form.cc).toEqual([{ address: 'bob', name: 'Bob', valid: false }]);
  expect(form.to).toEqual([{ address: 'ann@example.com', name: 'Ann', valid: true }]);
  expect(form.attachments).toEqual([
    { id: 'a', filename: 'tea.bin', size: 3, uri: '', type: 'application/octet-stream', content: 'AAAA' },
  ]);
  // An empty list of people still fills its field, while an empty subject or body leaves the field
  // out.
  expect(hydrate('draft', { to: [], subject: '', body: '' }).form).toEqual({ to: [] });
});

test('answers and forwards quote the original', () => {
  const reply = hydrate('reply', { body: '<p>Tea?</p><script>alert(1)</script>' }).form.blockquoteHtml!;
  expect(reply).toContain('Unknown');
  expect(reply).toContain('<p>Tea?</p>');
  expect(reply).not.toContain('alert');
  // Without a body there is nothing to quote, so not even an empty quote is made.
  expect(hydrate('reply', { body: '' }).form).toEqual({});
  const forward = hydrate('forward', { body: '<p>Tea?</p>', subject: 'Fwd: Tea', originalFrom: ann }).form;
  expect(forward.blockquoteHtml).toContain('Fwd: Tea');
});

test('encrypted mail is quoted only in an encrypted answer', () => {
  const { form } = hydrate('reply', { ...everything, originalEncryptionType: 'v2v' });
  expect(form).toMatchObject({ blockquoteHtml: expect.stringContaining('Tea?'), isQuoteSealed: true });
  // Only the quote is held back for password mail; recipient and subject are still filled in.
  expect(hydrate('reply', { ...everything, originalEncryptionType: 'password' }).form).toEqual({
    to: [{ ...ann, valid: true }],
    subject: 'Re: Tea',
  });
});

test('a stored draft is cleaned and split into text and quote; a letter from the outbox has its quote apart', () => {
  const body = '<p>On Monday Ann wrote: ok</p>';
  expect(hydrate('draft', { body: `${body}<script>alert(1)</script>` }).form.html).not.toContain('alert');
  // Since blockquoteHtml is given, the body is taken as it is and not split. The isQuoteSealed
  // field is then present but undefined, which toEqual does not count as a difference.
  const returned = hydrate('draft', { body, blockquoteHtml: '<i>Tea?</i>' });
  expect(returned.form).toEqual({ html: body, blockquoteHtml: '<i>Tea?</i>' });
});

const V2V = { encryptionType: 'Vorlix encryption' };
const BY_PASSWORD = { originalEncryptionType: 'password', hint: 'pet' } as const;
// The encryption is locked in answers and forwards but stays open to change in a draft. Password
// mail hands its settings on to a draft only, and a missing expiration becomes an empty string.
test.each<[ComposerMode, ComposerData, object]>([
  ['reply', { forceV2V: true }, { ...V2V, isLocked: true }],
  ['forward', { originalEncryptionType: 'v2v' }, { ...V2V, isLocked: true }],
  ['draft', { originalEncryptionType: 'v2v' }, { ...V2V, isLocked: false }],
  ['reply', BY_PASSWORD, {}],
  [
    'draft',
    BY_PASSWORD,
    {
      encryptionType: 'Encrypt by password',
      passwordSettings: { password: '', hint: 'pet', expiration: '' },
    },
  ],
])('%s of %j carries its encryption over', (mode, data, encryption) =>
  expect(hydrate(mode, data).encryption).toEqual(encryption),
);
