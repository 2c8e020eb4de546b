import { holdImagesToWidth } from './imageWidth';
import { MarkupReader } from './markup';
import { writeQuote } from './quoteWriter';
import { cleanHtml, writeRemovalMarker } from './sanitizer';
import { TextChanges } from './textChanges';

/** Cleans HTML that is sent again: quotes in replies and forwarded messages, and the text in the composer. */

const NOT_PROCESSED = '<p>Error processing content</p>';

/** Removes all elements of this name with their content. An element without a closing tag loses only its tag. */
export function removeElementsByTag(html: string, tag: string): string {
  return replaceElements(html, tag, writeRemovalMarker(tag), (tagEnd) => tagEnd);
}

function replaceElements(
  html: string,
  tag: string,
  marker: string,
  getUnclosedEnd: (tagEnd: number) => number,
): string {
  const reader = new MarkupReader(html);
  const changes = new TextChanges(html);
  while (reader.next()) {
    if (reader.kind !== 'open' || reader.name !== tag) continue;
    const { start, end } = reader;
    const closing = reader.findClosing(tag, end);
    if (closing !== -1) reader.skipTo(closing);
    const contentEnd = closing !== -1 && reader.next() ? reader.end : getUnclosedEnd(end);
    reader.skipTo(contentEnd);
    changes.replace(start, contentEnd, marker);
  }
  return changes.finish();
}

/** Removes forms with their fields: a quoted form must not be filled in. */
export function removeDangerousElements(html: string): string {
  try {
    return cleanHtml(/<form/i.test(html) ? removeElementsByTag(html, 'form') : html);
  } catch (error) {
    console.error('Error removing dangerous elements:', error);
    return '<p>Error processing content: could not clean HTML</p>';
  }
}

/** Keeps a quoted message in its place: no positioned elements, no style sheets, nothing wider than the page. */
export function optimizeHtmlForEmail(html: string, keptComments?: readonly string[]): string {
  try {
    return writeQuote(html, keptComments);
  } catch (error) {
    console.error('Error optimizing HTML for email:', error);
    return NOT_PROCESSED;
  }
}

/** `keptComments` are marks of our own. All other comments are removed. */
export function processHtmlForEmail(html: string, keptComments?: readonly string[]): string {
  try {
    return optimizeHtmlForEmail(removeDangerousElements(html), keptComments);
  } catch (error) {
    console.error('Error processing HTML for email:', error);
    return NOT_PROCESSED;
  }
}

/**
 * Removes style sheets from a letter. They would be sent with it, and could change the rest of the letter and the
 * composer's page.
 */
export const withoutStyleSheets = (html: string): string =>
  /<style/i.test(html) ? replaceElements(html, 'style', '', (tagEnd) => tagEnd) : html;

/** For the composer's editor page and for previews. */
export function safeComposerWebViewHtml(html: string | null | undefined): string {
  if (!html) return '';
  try {
    // After a script without a closing tag, the rest of the text is script.
    const withoutScripts = replaceElements(html, 'script', '<!-- script removed -->', () => html.length);
    return holdImagesToWidth(withoutStyleSheets(cleanHtml(withoutScripts)));
  } catch (error) {
    console.error('Error processing safe HTML:', error);
    return NOT_PROCESSED;
  }
}

export const safeHtml = safeComposerWebViewHtml;
