/*
 * Checks how a stored draft is split into editable text and quote, first for bodies without the
 * quote mark, then for drafts joined by this program.
 */
import { expect, test } from 'vitest';
import { COMPOSER_DEFAULT_HTML } from './composerHtml';
import { joinDraftParts, splitComposerDraftHtml } from './draftHtml';

const QUOTE =
  '<div class="gmail_quote"><div class="gmail_attr">On Monday Ann wrote:</div><blockquote>Hi</blockquote></div>';

// Without the mark, only a gmail_quote element that ends the body is split off. The last row shows
// style rules moved into the elements, hidden text dropped, and comments removed except the
// signature's.
test.each([
  ['', COMPOSER_DEFAULT_HTML, null],
  ['<html><body> </body></html>', COMPOSER_DEFAULT_HTML, null],
  [QUOTE, COMPOSER_DEFAULT_HTML, QUOTE],
  [`<br> <br/>\n<p>Yes</p>${QUOTE}`, '<p>Yes</p>', QUOTE],
  // The user may have written or pasted this, so it stays editable.
  ['<blockquote>Hi</blockquote>', '<blockquote>Hi</blockquote>', null],
  [`${QUOTE}<p>Yes</p>`, `${QUOTE}<p>Yes</p>`, null],
  ['<p>Yes</p><p>On Monday Ann wrote: ok</p>', '<p>Yes</p><p>On Monday Ann wrote: ok</p>', null],
  [
    '<style>p{color:red}.z{display:none}</style><p class=z>No</p><p>Yes</p><!--vm-signature-start-->Ann<!--x-->',
    '<p style="color:red;">Yes</p><!--vm-signature-start-->Ann',
    null,
  ],
])('the draft %j opens in two parts', (body, html, blockquote) =>
  expect(splitComposerDraftHtml(body)).toEqual({ html, blockquote }),
);

// Here the mark decides, so the main part may end in a blockquote, and the quote needs no special
// class and keeps its leading line breaks.
test.each([
  ['<p>Yes</p><blockquote>Hi</blockquote>', '<br><br><div>Forwarded</div>'],
  [`${QUOTE}<p>Yes</p>`, QUOTE],
  ['<p>Yes</p>', null],
])('the letter %j with the quote %j opens as it was closed', (html, blockquote) =>
  expect(splitComposerDraftHtml(joinDraftParts(html, blockquote))).toEqual({ html, blockquote }),
);
