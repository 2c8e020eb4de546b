/*
 * Checks that direction characters vanish from names, subjects and filenames, while a message
 * without them there comes back as the same object.
 */
import { expect, test } from 'vitest';
import { keepTextDirection } from './textDirection';

test('names and subjects can’t reverse the text after them', () => {
  const plain = {
    id: 1,
    subject: 'שלום\u200f!',
    from: { name: 'دانا', address: 'dana@fox.example' },
    html: ['\u202e'],
  };
  // U+200F lies outside the removed ranges, and the U+202E in `html` isn't looked at, so nothing
  // changes.
  expect(keepTextDirection(plain)).toBe(plain);
  const attachment = { id: 'a', size: 1, contentType: 'application/pdf' };
  expect(
    keepTextDirection({
      ...plain,
      from: { name: '\u202emoc.knab', address: 'eve@evil.example' },
      attachments: [{ ...attachment, filename: 'bill_\u202efdp.exe' }],
    }),
  ).toEqual({
    ...plain,
    from: { name: 'moc.knab', address: 'eve@evil.example' },
    attachments: [{ ...attachment, filename: 'bill_fdp.exe' }],
  });
});
