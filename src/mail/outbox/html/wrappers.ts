/*
 * Peels document tags off both ends of the HTML; text that doesn't begin like a document is only
 * trimmed and given plain line feeds.
 */
import { skipWhitespace } from './markup';

const DOCUMENT_STARTS = ['<!DOCTYPE', '<!doctype', '<html', '<body'];
const WRAPPER_START = /^<(?:!doctype|html(?![\w-])|body(?![\w-]))/i;
const WRAPPER_END = /^<\/(?:html|body)>$/i;
const END_TAG_LENGTH = '</html>'.length;

function skipWrapperStarts(html: string): number {
  let start = 0;
  while (WRAPPER_START.test(html.slice(start, start + 10))) {
    const close = html.indexOf('>', start);
    if (close === -1) return start;
    start = skipWhitespace(html, close + 1);
  }
  return start;
}

/**
 * Removes the tags around the content of a whole document. The head stays, because it may contain the message's styles.
 */
export function normalizeComposerEditorHtml(html: string | null | undefined): string {
  const text = (html ?? '').trim().replaceAll('\r\n', '\n');
  if (!DOCUMENT_STARTS.some((start) => text.startsWith(start))) return text;
  const content = text.slice(skipWrapperStarts(text));
  let end = content.length;
  // Both end tags have seven characters. Without the zero, a negative index would count from the
  // end of `content`.
  while (WRAPPER_END.test(content.slice(Math.max(0, end - END_TAG_LENGTH), end))) {
    end -= END_TAG_LENGTH;
    // Whitespace would hide the next tag. For "Hi", a body end tag, a line break and an html end
    // tag, `end` goes from 17 to 10, 9 and 2.
    while (end > 0 && content[end - 1]!.trim() === '') end--;
  }
  return content.slice(0, end);
}
