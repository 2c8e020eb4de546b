/*
 * Checks how pasted pictures leave a letter: as files that the text names, or written into the
 * text when the letter can't have files. `read` runs `makePictureFiles` on a changed copy of the
 * shared `letter` and shortens the result to strings that the tables can compare.
 */
import { expect, test } from 'vitest';
import { createComposerForm } from '@/mail/composer/composerForm';
import type { ComposerForm } from '../types';
import { embedPictureFiles, makePictureFiles } from './pictureFiles';
import { prepareLetter } from './prepareLetter';

const letter = createComposerForm({ id: '', name: '', address: '' });
const PLAN = {
  id: 'file_1',
  filename: 'plan.pdf',
  size: 9,
  uri: 'file:///plan.pdf',
  type: 'application/pdf',
};

/**
 * Twelve base64 characters with one padding sign make 12 / 4 * 3 - 1 = 8 bytes, the size in
 * `FIRST`. The eight characters of `JPEG` make 6.
 */
const PNG = 'data:image/png;base64,iVBORw0KGgo=';
/**
 * The `name` parameter must stay out of the result: the type is still `image/jpeg`, and the file
 * is named after that type, not `lake.jpg`.
 */
const JPEG = 'data:image/jpeg;name=lake.jpg;base64,/9j/4AAQ';
const picture = (source: string) => `<p>a<IMG alt="b" src='${source}' width=9></p>`;

/** The files that the pictures name are numbered, so that the table can tell them. */
async function read(change: Partial<ComposerForm>) {
  const { html, blockquoteHtml, attachments } = await makePictureFiles({ ...letter, ...change });
  // A picture's id is a fingerprint of its content, so its place among the attachments stands in
  // for it. Attached files count too: beside `PLAN` the picture is 2, though its file is still
  // called image-1.
  const number = (text: string | null) =>
    attachments.reduce((result, { id }, index) => result.replaceAll(id, String(index + 1)), text ?? '');
  return {
    text: number(html + (blockquoteHtml ?? '')),
    files: attachments.map(({ filename, type, size, contentDisposition }) =>
      [filename, type, size, contentDisposition].join(' '),
    ),
  };
}

const FIRST = 'image-1.png image/png 8 inline';

test.each<[kind: string, letter: Partial<ComposerForm>, text: string, files: string[]]>([
  ['one', { html: picture(PNG) }, '<p>a<IMG alt="b" src="attachment:1" width=9></p>', [FIRST]],
  [
    'one that appears twice, and another in the quote',
    { html: `<img src="${PNG}"><img src="${PNG}">`, blockquoteHtml: `<img src="${JPEG}"><img src="${PNG}">` },
    '<img src="attachment:1"><img src="attachment:1"><img src="attachment:2"><img src="attachment:1">',
    [FIRST, 'image-2.jpeg image/jpeg 6 inline'],
  ],
  [
    'one beside an attached file',
    { html: `<img src="${PNG}">`, attachments: [PLAN] },
    '<img src="attachment:2">',
    ['plan.pdf application/pdf 9 ', FIRST],
  ],
  [
    'one in a quote that is not sent',
    { html: 'a', blockquoteHtml: `<img src="${PNG}">`, isQuoteSealed: true },
    'a',
    [],
  ],
])('sends pasted pictures as files: %s', async (_kind, change, text, files) => {
  expect(await read(change)).toEqual({ text, files });
});

// The first two aren't `data:` addresses. The third has 10 characters, which is no multiple of 4,
// and the fourth contains a percent sign. The fifth isn't base64, and the last is no picture.
test.each([
  'https://a.example/b.png',
  'cid:b',
  'data:image/png;base64,iVBORw0KGg',
  'data:image/png;base64,iVB%2BRw0=',
  'data:image/svg+xml,%3Csvg/%3E',
  'data:text/html;base64,iVBORw0KGgo=',
])('leaves a picture at "%s" where it is', async (source) => {
  expect(await read({ html: picture(source) })).toEqual({ text: picture(source), files: [] });
});

test('a letter with a password has the pictures in its text that are files elsewhere', async () => {
  const file = {
    ...PLAN,
    id: 'a',
    type: 'application/octet-stream',
    cid: 'a@x',
    contentDisposition: 'inline',
  };
  const named = '<img src="attachment:a">';
  const form = { ...letter, html: named, blockquoteHtml: named, attachments: [file] };
  const shown = `<img src="${PNG}">`;
  expect(await embedPictureFiles(form, async () => PNG.split(',')[1]!)).toEqual({
    html: shown,
    blockquoteHtml: shown,
    attachments: [],
  });
});

test('pasted pictures count towards the limit for files', async () => {
  const attachments = [{ ...PLAN, size: 25 * 1024 * 1024 }];
  const form = { ...letter, html: picture(PNG), attachments };
  // The form is enough here, because the refusal comes before any file is read or request made.
  // The 8 bytes of the picture take the total from 26214400 to 26214408.
  const refused = await prepareLetter({ form } as Parameters<typeof prepareLetter>[0]);
  expect(refused).toEqual({ text: 'You exceeded the 25 MB attachment limit' });
});
