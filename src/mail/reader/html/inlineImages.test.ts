import { expect, test } from 'vitest';
import {
  extractInlineAttachmentIdsFromHtml,
  nameInlineImages,
  readPictureType,
  replaceAttachmentLinksWithDataUrls,
  replaceUnavailableInlineImages,
  selectInlineAttachmentsToLoad,
} from './inlineImages';

const MB = 1024 * 1024;
const picture = (id: string, size?: number, more = {}) => ({ id, contentType: 'image/png', size, ...more });

test('fetches pictures in their order until the size limit is reached', () => {
  const attachments = [
    picture('huge', 3 * MB + 1),
    picture('a', 2 * MB),
    picture('requested', 2 * MB),
    picture('shown', 9 * MB, { content: 'AA' }),
    picture('b', 2 * MB),
    picture('c', MB),
    picture('unknown'),
    picture('untyped', undefined, { contentType: 'application/octet-stream' }),
    picture('text', 1, { contentType: 'text/plain' }),
    picture('attached', 1),
  ];
  const { oversizedIds, toLoad } = selectInlineAttachmentsToLoad({
    attachments,
    inlineAttachmentIds: attachments.map(({ id }) => id).filter((id) => id !== 'attached'),
    isAlreadyRequested: (id) => id === 'requested',
  });
  expect(oversizedIds).toEqual(['huge', 'b']);
  expect(toLoad.map(({ id }) => id)).toEqual(['a', 'c', 'unknown', 'untyped']);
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
  expect(readPictureType(content, 'image/x-icon')).toBe('image/x-icon');
});

const HTML = `<p>attachment:x</p><IMG alt="a" SRC='attachment:a1' width=9><img src="ATTACHMENT:b&amp;2"><img src="cid:c">`;

test('finds the pictures of a body and puts their bytes in', () => {
  expect(extractInlineAttachmentIdsFromHtml(HTML + HTML)).toEqual(['a1', 'b&2']);
  const attachments = [
    { id: 'a1', contentType: 'image/png', content: '$&AA==' },
    { id: 'b&2', contentType: 'image/png', content: '' },
  ];
  expect(replaceAttachmentLinksWithDataUrls(HTML, attachments)).toBe(
    HTML.replace("SRC='attachment:a1'", () => 'src="data:image/png;base64,$&AA=="'),
  );
});

test('finds the pictures of a sealed message by the names that its sender gave them', () =>
  expect(
    nameInlineImages(HTML, [
      { id: 'x', cid: '<c>' },
      { id: 'y', cid: 'd' },
    ]),
  ).toBe(HTML.replace('cid:c', 'attachment:x')));

test('says why a picture is missing', () => {
  const shown = replaceUnavailableInlineImages(
    HTML,
    new Map([
      ['a1', { reason: 'too-large' as const, filename: 'a<b>.png' }],
      ['b&2', { reason: 'failed' as const }],
    ]),
  );
  expect(shown.replace(/ style="[^"]*"/g, '')).toBe(
    '<p>attachment:x</p><span>Image “a&lt;b&gt;.png” is too large to show here — open it from the attachments.</span>' +
      '<span>Image could not be loaded.</span><img src="cid:c">',
  );
});
