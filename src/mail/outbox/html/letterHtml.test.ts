/*
 * Checks which parts of a letter leave the composer, comparing the sent body with the stored draft
 * for the same form.
 */
import { expect, test } from 'vitest';
import { createComposerForm } from '@/mail/composer/composerForm';
import type { ComposerForm, EncryptionTypeLabel } from '../types';
import { getDeliveryHtml, getDraftHtml } from './letterHtml';

/**
 * The encryption is set last, so the second argument decides its type whatever the letter says.
 */
const write = (
  letter: Partial<ComposerForm>,
  encryptionType: EncryptionTypeLabel = 'Standard encryption',
) => {
  const form = createComposerForm({ id: '', name: '', address: '' });
  return { ...form, ...letter, encryption: { ...form.encryption, encryptionType } };
};

// Sending depends on the encryption type, but storing looks only at isQuoteSealed, so the draft
// lacks the quote in all three rows.
test.each<[EncryptionTypeLabel, string]>([
  ['Vorlix encryption', '<i>a</i><b>4711</b>'],
  ['Standard encryption', '<i>a</i>'],
  ['Encrypt by password', '<i>a</i>'],
])(
  'a letter with "%s" that quotes encrypted mail is sent as %s, and stored without the quote',
  (encryption, html) => {
    const letter = write(
      { html: '<i>a</i>', blockquoteHtml: '<b>4711</b>', isQuoteSealed: true },
      encryption,
    );
    expect(getDeliveryHtml(letter)).toBe(html);
    expect(getDraftHtml(letter)).toBe('<i>a</i>');
  },
);

test('the pictures of a letter refer to files by content id and fit the page, and its style sheets are removed', () => {
  // The content id needs escaping, and its "$&" must not be expanded during replacement.
  const file = { id: '7', filename: 'a.png', size: 1, uri: '', type: 'image/png', cid: 'lamp">$&' };
  const picture = (source: string) => `<img src="${source}">`;
  const letter = write({
    html: `<STYLE>p{}</style>${picture('attachment:7')}`,
    blockquoteHtml: picture('attachment:7') + picture('attachment:77'),
    attachments: [file],
  });
  // The file with id 7 must not match inside "attachment:77", so that source stays.
  const quote = picture('cid:lamp&quot;&gt;$&amp;') + picture('attachment:77');
  // Only the main part of a sent letter gets the width limit; the quote and the draft don't.
  const narrow = '<img src="cid:lamp&quot;&gt;$&amp;" style="max-width:100%;height:auto;" >';
  expect(getDeliveryHtml(letter)).toBe(narrow + quote);
  expect(getDraftHtml(letter)).toBe(`${picture('cid:lamp&quot;&gt;$&amp;')}<!--vm-quote-start-->${quote}`);
});
