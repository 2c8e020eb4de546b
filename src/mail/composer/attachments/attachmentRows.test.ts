/*
 * Checks the texts of an attachment's row: how a size gets its unit and rounding, and which files
 * get a preview address.
 */
import { expect, test } from 'vitest';
import { toAttachmentRow } from './attachmentRows';
import { formatBytes } from './formatBytes';

const KB = 1024;

// The unit is chosen before rounding: one byte less than 1 MB is still counted in KB and rounds up
// to 1024.
test.each([
  [0, '0 B'],
  [1023, '1023 B'],
  [KB, '1 KB'],
  [1280, '1.3 KB'],
  [KB ** 2 - 1, '1024 KB'],
  [KB ** 2, '1 MB'],
  [25 * KB ** 2, '25 MB'],
  [KB ** 4, '1 TB'],
])('%i bytes read "%s"', (bytes, text) => expect(formatBytes(bytes)).toBe(text));

test.each([
  ['report.pdf', '/a/report.pdf', 'PDF · 15.3 KB', undefined],
  ['archive.tar.gz', '', 'GZ · 15.3 KB', undefined],
  ['.profile', '', '15.3 KB', undefined],
  ['a #1.png', '/a/a #1.png', 'PNG · 15.3 KB', 'file:///a/a%20%231.png'],
  ['b.png', 'file:///b.png', 'PNG · 15.3 KB', 'file:///b.png'],
  ['stored.png', '', 'PNG · 15.3 KB', undefined],
  ['far.png', 'content://media/7', 'PNG · 15.3 KB', undefined],
])('the row of %s at "%s"', (filename, uri, meta, thumbnailUri) => {
  // 15,700 / 1024 is 15.33, hence 15.3 KB in each row.
  const row = toAttachmentRow({ id: '1', filename, size: 15_700, uri, type: '' });
  expect(row).toEqual({ id: '1', name: filename, meta, thumbnailUri });
});
