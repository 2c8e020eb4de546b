/*
 * Checks what the attachment helpers make of names, types, sizes, addresses and account data. Most
 * tests are tables whose rows go through one function or a few, so a new case is usually a new
 * row. The tables build on each other: the rules for a stored name come first, then those for
 * extension and type, then the names and requests that depend on them. No state passes from one
 * test to another.
 */
import { expect, test } from 'vitest';
import { buildAttachmentRequest, buildAttachmentUrl } from './attachmentRequest';
import { getFileExtension, sanitizeFileName, toFileUri, toStoredFileName } from './fileNames';
import { formatFileSize } from './fileSizes';
import {
  getAttachmentKind,
  getMimeType,
  getOwnType,
  readPictureType,
  withFileExtension,
  withOwnEnding,
} from './fileTypes';
import { getImageSourceForImageView } from './imageSource';

// Separators and control characters become underscores, so a name can't lead into another folder.
// Leading dots stay, but a name with nothing else, like an empty one, gets a generated name of
// digits.
test.each([
  ['a/b:c.txt', 'a_b_c.txt'],
  ['a\tb\\c|d?.txt', 'a_b_c_d_.txt'],
  ['  ..a ', '..a'],
  ['Счёт #5 50%.pdf', 'Счёт #5 50%.pdf'],
  ['../../etc/passwd', '.._.._etc_passwd'],
  [' .. ', expect.stringMatching(/^file_\d+$/)],
  ['', expect.stringMatching(/^file_\d+$/)],
])('the name %j is stored as %j', (name, stored) => {
  // The comparison must be `toEqual`, because `toBe` would not evaluate the `stringMatching`
  // entries of the table.
  expect(sanitizeFileName(name)).toEqual(stored);
  expect(toStoredFileName(name)).toEqual(stored);
});

test('a long name is cut to what file systems take and keeps its extension', () => {
  const bytes = (text: string) => new TextEncoder().encode(text).length;
  const name = toStoredFileName(`${'Ж'.repeat(300)}.pdf`);
  // The limit counts UTF-8 bytes, not characters: 98 letters of 2 bytes and the 4 bytes of ".pdf"
  // make 200.
  expect(name).toBe(`${'Ж'.repeat(98)}.pdf`);
  expect(bytes(name)).toBe(200);
  // Each emoji takes 4 bytes and two UTF-16 units, so 50 whole ones fill the 200 bytes and none is
  // split.
  expect(toStoredFileName(`${'😀'.repeat(90)}`)).toBe('😀'.repeat(50));
  expect(bytes(toStoredFileName(`a.${'x'.repeat(300)}`))).toBe(200);
  // Half of a surrogate pair has no UTF-8 form, and `encodeURIComponent` would throw on it. It is
  // replaced before an address is made.
  expect(toFileUri(`/a/${toStoredFileName('half \ud83d.png')}`)).toBe('file:///a/half%20_.png');
});

test('an address names its file exactly', () => {
  const path = '/data/a b/Счёт #5 50%.pdf';
  // An unescaped "#" would start the fragment and cut the path short, and a bare "%" could not be
  // decoded.
  expect(decodeURIComponent(new URL(toFileUri(path)).pathname)).toBe(path);
  // What is already an address stays as it is. Encoding it again would turn "%20" into "%2520".
  expect(toFileUri('file:///a%20b')).toBe('file:///a%20b');
});

// A dot at the start or the end of a name makes no extension. "constructor" is here because a
// lookup in a plain object would find the inherited property of that name.
test.each([
  ['.env', '', 'application/octet-stream', 'file'],
  ['a.', '', 'application/octet-stream', 'file'],
  ['Archive.TAR.GZ', 'gz', 'application/octet-stream', 'file'],
  ['doc.PDF', 'pdf', 'application/pdf', 'pdf'],
  ['pdf', '', 'application/pdf', 'file'],
  ['photo.HEIC', 'heic', 'image/heic', 'image'],
  ['constructor', '', 'application/octet-stream', 'file'],
])('%s has the extension %j, the type %s and is a %s', (name, extension, type, kind) => {
  // The blank type counts as none, so the name alone has to supply the type.
  expect([getFileExtension(name), getMimeType(name, ' '), getAttachmentKind(name)]).toEqual([
    extension,
    type,
    kind,
  ]);
});

test('the type that came with a file decides where its name does not', () => {
  expect(getMimeType('a.pdf', ' image/png ')).toBe(' image/png ');
  expect(getAttachmentKind('scan', 'image/PNG; name=scan')).toBe('image');
  expect(getAttachmentKind('scan', 'application/pdf')).toBe('pdf');
  // A real extension such as "dat" outweighs the type sent. The "2025" of a date or the " 117" of
  // a number is no extension, so there the type decides.
  expect(getAttachmentKind('photo.dat', 'image/png')).toBe('file');
  expect(getAttachmentKind('Scan 24.12.2025', 'image/png')).toBe('image');
  expect(getAttachmentKind('Invoice No. 117', 'application/pdf')).toBe('pdf');
  expect(getAttachmentKind('invoice.pdf ', 'application/octet-stream')).toBe('pdf');
});

test.each([
  ['report.docx', 'application/octet-stream', /wordprocessingml/],
  ['report.docx', 'application/x-zip-compressed', /wordprocessingml/],
  ['photos', 'application/zip', 'application/zip'],
  ['Song.OGG', 'binary/octet-stream', 'audio/ogg'],
  ['notes.txt', 'Application/X-Download; name=notes.txt', 'text/plain'],
  ['clip.mp4', 'application/force-download', 'video/mp4'],
  ['invoice.pdf ', 'application/octet-stream', 'application/pdf'],
  ['page.html', 'application/octet-stream', 'text/html'],
  ['photo.png', 'png', 'image/png'],
  ['photo.png', '*/*', 'image/png'],
  ['photo.png', undefined, 'image/png'],
  ['data.csv', 'Text/Plain; charset=utf-8', 'text/plain'],
  ['backup.tar.gz', 'application/octet-stream', 'application/octet-stream'],
  ['constructor', 'application/octet-stream', 'application/octet-stream'],
])('%s, sent as %s, is opened as %s', async (name, sent, type) => {
  expect(await getOwnType(name, sent)).toMatch(type);
});

// An ending is added only if the name has none, even if the present one disagrees with the type or
// is unknown. The end of a date and the " Fox" after a dot don't count as endings.
test.each([
  ['photo', 'image/jpeg', 'photo.jpg'],
  ['Scan 24.12.2025', 'application/pdf; name=Scan', 'Scan 24.12.2025.pdf'],
  ['Dr. Fox', 'text/html', 'Dr. Fox.html'],
  ['photo.jpeg', 'image/jpeg', 'photo.jpeg'],
  ['invoice.pdf ', 'application/pdf', 'invoice.pdf '],
  ['backup.7z', 'application/zip', 'backup.7z'],
  ['Отчёт.док', 'application/msword', 'Отчёт.док'],
  ['Makefile', 'application/octet-stream', 'Makefile'],
])('%s, sent as %s, is saved as %s', (name, sent, saved) => expect(withOwnEnding(name, sent)).toBe(saved));

// The unit follows from the unrounded size: 1,048,575 bytes are just below 1 MB and read "1024
// KB". GB is the largest unit, so 2 * 1024 ** 4 bytes read "2048 GB".
test.each([
  [undefined, ''],
  [0, ''],
  [-5, ''],
  [Number.NaN, ''],
  [1023, '1023 B'],
  [1024, '1 KB'],
  [1536, '1.5 KB'],
  [10_240, '10 KB'],
  [1_048_575, '1024 KB'],
  [1_048_576, '1 MB'],
  [26_214_400, '25 MB'],
  [2 * 1024 ** 4, '2048 GB'],
])('%s bytes read %j', (bytes, text) => expect(formatFileSize(bytes)).toBe(text));

// The arguments are name, type and address. The type's ending precedes that of the address, so
// "clip" becomes "clip.mov" despite "b.mp4". A broken escape as in "50%" is kept instead of
// throwing.
test.each([
  [['IMG_1', 'image/jpeg'], 'IMG_1.jpg'],
  [['', undefined, 'https://a.example/x/photo%20one.png?x=1'], 'photo one.png'],
  [['', undefined, 'content://a/50%#x'], '50%'],
  [['clip', 'video/quicktime; x', 'a/b.mp4'], 'clip.mov'],
  [['clip', undefined, 'a/b.mp4'], 'clip.mp4'],
  [[' a.b ', 'image/png'], 'a.b'],
  [[undefined, 'application/zip'], 'Attachment'],
] as const)('%j is called %j', (given, name) => expect(withFileExtension(...given)).toBe(name));

test('credentials travel in headers alone', () => {
  const url = buildAttachmentUrl(7, '1042', 'a1');
  // The pattern is anchored at its end, so a token in a query would fail the test.
  expect(url).toMatch(/\/v1\/mailboxes\/7\/messages\/1042\/attachments\/a1$/);
  expect(buildAttachmentRequest(url, { activeUserId: 'u', legacyToken: null })).toEqual({
    uri: url,
    headers: { 'x-user-id': 'u' },
  });
  expect(buildAttachmentRequest(url, { legacyToken: 't' }).headers).toEqual({ Authorization: 'Bearer t' });
  expect(buildAttachmentRequest(url, {})).toEqual({ uri: url });
});

test('an image view gets a picture from its record, or from the service', () => {
  const source = (attachment: object) =>
    getImageSourceForImageView({ id: 'a1', ...attachment }, 7, 8, { activeUserId: 'u' });
  // Content in the record becomes a data address, which needs no headers. The next case has
  // content too, but of a type that isn't accepted, so the picture is requested from the service.
  expect(source({ filename: 'a.bmp', content: 'AA==' })).toEqual({
    uri: 'data:image/bmp;base64,AA==',
    title: 'a.bmp',
  });
  expect(source({ fileName: 'scan', contentType: 'image/x', content: 'AA==' })).toMatchObject({
    uri: expect.stringMatching(/^http/),
    headers: { 'x-user-id': 'u' },
    title: 'scan',
  });
});

test.each([
  ['image/png', [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]],
  ['image/jpeg', [0xff, 0xd8, 0xff, 0xe0]],
  ['image/gif', 'GIF89a'],
  ['image/webp', 'RIFF\u0012\u0034\u0056\u0000WEBPVP8 '],
  ['image/avif', '\0\0\0\u0020ftypavif'],
  ['image/bmp', 'BM\u00fe\u0001'],
  ['image/svg+xml', '<svg xmlns="http://www.w3.org/2000/svg">'],
  [undefined, '%PDF-1.7'],
  [undefined, '<html>'],
])('the first bytes tell that a file without a type is %s', (type, start) => {
  const content = (typeof start === 'string' ? Buffer.from(start, 'latin1') : Buffer.from(start)).toString(
    'base64',
  );
  expect(readPictureType(content, 'Application/Octet-Stream; name="a"')).toBe(type);
  expect(readPictureType(content)).toBe(type);
  // A specific type is returned without regard to the bytes.
  expect(readPictureType(content, 'image/x-icon')).toBe('image/x-icon');
});
