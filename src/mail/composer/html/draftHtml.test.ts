/*
 * Checks how the body of a stored draft is parted into the text to edit and the quote kept apart
 * from it.
 */
import { expect, test } from 'vitest';
import { COMPOSER_DEFAULT_HTML } from './composerHtml';
import { splitComposerDraftHtml } from './draftHtml';

const QUOTE =
  '<div class="gmail_quote"><div class="gmail_attr">On Monday Ann wrote:</div><blockquote>Hi</blockquote></div>';

// Each row holds the body, the expected text and the expected quote, where null means that nothing
// was split off and the text keeps everything.
test.each([
  ['', COMPOSER_DEFAULT_HTML, null],
  ['<html><body> </body></html>', COMPOSER_DEFAULT_HTML, null],
  [QUOTE, '<p></p>', QUOTE],
  [`<br> <br/>\n<p>Yes</p>${QUOTE}`, '<p>Yes</p>', QUOTE],
  ['<p>Yes</p><br><blockquote>Hi</blockquote>', '<p>Yes</p><br>', '<blockquote>Hi</blockquote>'],
  // Whoever wrote this line wants to see it again.
  ['<p>Yes</p><p>On Monday Ann wrote: ok</p>', '<p>Yes</p><p>On Monday Ann wrote: ok</p>', null],
])('the draft %j opens in two parts', (body, html, blockquote) =>
  expect(splitComposerDraftHtml(body)).toEqual({ html, blockquote }),
);
