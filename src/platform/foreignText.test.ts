/*
 * Feeds readForeignText small byte sequences, each paired with the character set a sender might
 * name, and compares the decoded text.
 */
import { expect, test } from 'vitest';
import { readForeignText } from './foreignText';

/**
 * Strings become their UTF-8 bytes and numbers stay single bytes, so one file can mix valid and
 * foreign pieces.
 */
const bytes = (...values: (number | string)[]) =>
  new Uint8Array(values.flatMap((value) => (typeof value === 'string' ? [...Buffer.from(value)] : value)));

// The damaged text has three readable letters beyond ASCII (ü, ß, ä) against one unreadable, so it
// stays UTF-8. The Japanese bytes are all ASCII and count as neither, which leaves the decision to
// the named set.
test.each<[why: string, file: Uint8Array<ArrayBuffer>, namedSet: string | undefined, text: string]>([
  ['no set is named', bytes('Grüße'), undefined, 'Grüße'],
  ['a mark stands before the text', bytes(0xef, 0xbb, 0xbf, 'Grüße'), 'iso-8859-1', 'Grüße'],
  ['UTF-8 is called by another name', bytes('Grüße, 世界'), 'us-ascii', 'Grüße, 世界'],
  ['the set is named', bytes('Gr', 0xfc, 0xdf, 'e'), 'ISO-8859-1', 'Grüße'],
  ['no set is named, and it is an old text', bytes('Gr', 0xfc, 0xdf, 'e'), undefined, 'Grüße'],
  ['an old text is called UTF-8', bytes('Gr', 0xfc, 0xdf, 'e'), 'utf-8', 'Grüße'],
  ['nobody knows the set', bytes('Gr', 0xfc, 0xdf, 'e'), 'x-mac-fantasy', 'Grüße'],
  ['the text is Russian', bytes(0xf0, 0xd2, 0xc9, 0xd7, 0xc5, 0xd4), 'koi8-r', 'Привет'],
  ['Japanese is written in ASCII', bytes(0x1b, '$B$"', 0x1b, '(B'), 'iso-2022-jp', 'あ'],
  ['one letter of many is damaged', bytes('Grüße, Mär', 0xc3), 'utf-8', 'Grüße, Mär\ufffd'],
  ['it comes from an editor of Windows', bytes(0xff, 0xfe, 0x16, 0x4e), undefined, '世'],
  ['its halves are turned round', bytes(0xfe, 0xff, 0x4e, 0x16), 'utf-8', '世'],
  ['it is empty', bytes(), undefined, ''],
])('a text is read when %s', (_why, file, namedSet, text) =>
  expect(readForeignText(file, namedSet)).toBe(text),
);
