/*
 * Checks which files count as pictures of the text, and that such a picture leaves the letter once
 * no text names it. Both tests share one text, which shows two files, and a quote, which shows
 * another.
 */
import { expect, test } from 'vitest';
import { createComposerForm } from '@/mail/composer/composerForm';
import type { ComposerAttachment } from '../types';
import { listAttached, markTextPictures, withoutRemovedPictures } from './textPictures';

/**
 * By default an inline image with a content id; each row below changes what it is about.
 */
const file = (id: string, change: Partial<ComposerAttachment> = {}): ComposerAttachment => ({
  ...{ id, filename: id, size: 1, uri: '', type: 'image/png', contentDisposition: 'inline', cid: `${id}@x` },
  ...change,
});
const picture = (id: string) => `<img src="attachment:${id}">`;
/**
 * The file c is named nowhere.
 */
const TEXT = { html: picture('a') + picture('note'), blockquoteHtml: picture('b') };

test.each<[kind: string, isListed: boolean, file: ComposerAttachment]>([
  ['a picture of the text', false, file('a')],
  ['one of the quote', false, file('b')],
  ['one that its program calls an attachment', false, file('a', { contentDisposition: 'attachment' })],
  ['one without a type', false, file('a', { type: 'application/octet-stream' })],
  ['one that the text doesn’t show', true, file('c')],
  ['another kind of file', true, file('note', { type: 'text/plain' })],
  ['a picked file', true, file('a', { cid: undefined, contentDisposition: undefined })],
])('%s is listed as a file: %s', (_kind, isListed, one) => {
  expect(listAttached(markTextPictures([one], TEXT))).toHaveLength(isListed ? 1 : 0);
});

test('a picture leaves the letter with the text that shows it, and other files stay', () => {
  const attachments = markTextPictures([file('a'), file('b'), file('c')], TEXT);
  const form = { ...createComposerForm({ id: '', name: '', address: '' }), ...TEXT, attachments };
  // With nothing to remove, the very same object comes back.
  expect(withoutRemovedPictures(form)).toBe(form);
  // Without the text only a goes: the quote still shows b, and marking has made c an ordinary
  // attachment.
  const kept = withoutRemovedPictures({ ...form, html: '' }).attachments;
  expect(kept.map(({ id }) => id)).toEqual(['b', 'c']);
});
