/*
 * Follows attached pictures from the references in a body to what is written in their place. The
 * choice of attachments is tested on sizes alone; the other tests share one body that mixes
 * quotation marks, capitals, an escaped id and a `cid:` name.
 */
import { expect, test } from 'vitest';
import {
  extractInlineAttachmentIdsFromHtml,
  nameInlineImages,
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
  // Of the 5 MB, `a` and `requested` take 2 MB each. `b` doesn't fit the last 1 MB, but the
  // smaller `c` after it does. `huge` exceeds the limit for one picture and uses up nothing. An
  // unknown size counts as 0, so it passes even with nothing left.
  const { oversizedIds, toLoad } = selectInlineAttachmentsToLoad({
    attachments,
    inlineAttachmentIds: attachments.map(({ id }) => id).filter((id) => id !== 'attached'),
    isAlreadyRequested: (id) => id === 'requested',
  });
  expect(oversizedIds).toEqual(['huge', 'b']);
  expect(toLoad.map(({ id }) => id)).toEqual(['a', 'c', 'unknown', 'untyped']);
});

const HTML = `<p>attachment:x</p><IMG alt="a" SRC='attachment:a1' width=9><img src="ATTACHMENT:b&amp;2"><img src="cid:c">`;

test('finds the pictures of a body and puts their bytes in', () => {
  // The body is doubled to show that each id is listed once. The `attachment:x` in the paragraph
  // is text, not a `src`, so it isn't found.
  expect(extractInlineAttachmentIdsFromHtml(HTML + HTML)).toEqual(['a1', 'b&2']);
  const attachments = [
    { id: 'a1', contentType: 'image/png', content: '$&AA==' },
    { id: 'b&2', contentType: 'image/png', content: '' },
  ];
  // A function supplies the expected text, because `replace` would expand the `$&` in a plain
  // string. `b&2` has no content, so its tag stays.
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
