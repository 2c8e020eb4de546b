import { holdImagesToWidth } from './imageWidth';
import { MarkupReader } from './markup';
import { writeQuote } from './quoteWriter';
import { cleanHtml, writeRemovalMarker } from './sanitizer';
import { TextChanges } from './textChanges';

/** Cleaning for HTML that travels on: what a reply or a forward quotes, and what the composer shows and edits. */

const NOT_PROCESSED = '<p>Error processing content</p>';

/** Removes the elements of that name with what is in them; one that nothing closes loses its tag only. */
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

/** A form goes with its fields: nobody should fill in a quoted one. */
export function removeDangerousElements(html: string): string {
  try {
    return cleanHtml(/<form/i.test(html) ? removeElementsByTag(html, 'form') : html);
  } catch (error) {
    console.error('Error removing dangerous elements:', error);
    return '<p>Error processing content: could not clean HTML</p>';
  }
}

/** Nothing of a quoted message may leave its place, bring its own style sheets or reach beyond the page's width. */
export function optimizeHtmlForEmail(html: string, keptComments?: readonly string[]): string {
  try {
    return writeQuote(html, keptComments);
  } catch (error) {
    console.error('Error optimizing HTML for email:', error);
    return NOT_PROCESSED;
  }
}

/** `keptComments` are signs of ours; no other comment travels. */
export function processHtmlForEmail(html: string, keptComments?: readonly string[]): string {
  try {
    return optimizeHtmlForEmail(removeDangerousElements(html), keptComments);
  } catch (error) {
    console.error('Error processing HTML for email:', error);
    return NOT_PROCESSED;
  }
}

/** What is written goes out as it is: a style sheet in it could say anything about the rest, and about our own page. */
export const withoutStyleSheets = (html: string): string =>
  /<style/i.test(html) ? replaceElements(html, 'style', '', (tagEnd) => tagEnd) : html;

/** For the composer's editor page and for previews. */
export function safeComposerWebViewHtml(html: string | null | undefined): string {
  if (!html) return '';
  try {
    // What follows a script that nothing closes is script.
    const withoutScripts = replaceElements(html, 'script', '<!-- script removed -->', () => html.length);
    return holdImagesToWidth(withoutStyleSheets(cleanHtml(withoutScripts)));
  } catch (error) {
    console.error('Error processing safe HTML:', error);
    return NOT_PROCESSED;
  }
}

export const safeHtml = safeComposerWebViewHtml;
