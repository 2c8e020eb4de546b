import { MarkupReader } from '@/html/markup';
import { processHtmlForEmail } from '@/html/quotedHtml';
import { COMPOSER_DEFAULT_HTML, normalizeComposerSignatureSpacing } from './composerHtml';
import { skipLineBreak, skipWhitespace } from './markup';
import { SIGNATURE_END, SIGNATURE_START } from './signatureBlock';
import { normalizeComposerEditorHtml } from './wrappers';

/**
 * Marks the beginning of the quote in a stored draft. Pasted and quoted text can't contain it, because its comments are
 * removed.
 */
const QUOTE_START = '<!--vm-quote-start-->';
const SIGNS = [QUOTE_START, SIGNATURE_START, SIGNATURE_END];

export const joinDraftParts = (html: string, quote: string | null): string =>
  quote ? html + QUOTE_START + quote : html;

/** Removes the line breaks that other mail programs put at the top of an answer. */
export function normalizeComposerDraftMainHtmlForEditor(html: string): string {
  const content = normalizeComposerEditorHtml(html);
  let start = 0;
  for (let next = skipLineBreak(content, 0); next !== start; next = skipLineBreak(content, start)) {
    start = skipWhitespace(content, next);
  }
  return normalizeComposerSignatureSpacing(content.slice(start));
}

/**
 * Separates the user's text from the quote. A draft of another program has no `QUOTE_START`. There, only a quote
 * element at the very end counts as the quote: everything else may be the user's own text, and stays editable.
 */
export function splitComposerDraftHtml(body: string): { html: string; blockquote: string | null } {
  const content = processHtmlForEmail(normalizeComposerEditorHtml(body), SIGNS).trim();
  const sign = content.indexOf(QUOTE_START);
  const start = sign === -1 ? findLastQuote(content) : sign;
  const quote = content.slice(start).replaceAll(QUOTE_START, '').trim();
  const main = normalizeComposerDraftMainHtmlForEditor(content.slice(0, start));
  return { html: main || COMPOSER_DEFAULT_HTML, blockquote: quote || null };
}

/** Where the last element begins, if that is a quote. Otherwise the length of the text. */
function findLastQuote(html: string): number {
  const reader = new MarkupReader(html);
  const open: { name: string; start: number; isQuote: boolean }[] = [];
  while (reader.next()) {
    const { kind, name, start, end } = reader;
    if (kind === 'open') {
      const place = reader.findAttribute('class');
      const isQuote = !!place && html.slice(place.valueStart, place.valueEnd) === 'gmail_quote';
      open.push({ name, start, isQuote });
    } else if (kind === 'close') {
      while (open.length && open.at(-1)!.name !== name) open.pop();
      const element = open.pop();
      if (end === html.length && element?.isQuote) return element.start;
    }
  }
  return html.length;
}
