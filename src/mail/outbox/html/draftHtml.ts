import { MarkupReader } from '@/html/markup';
import { processHtmlForEmail } from '@/html/quotedHtml';
import { COMPOSER_DEFAULT_HTML, normalizeComposerSignatureSpacing } from './composerHtml';
import { skipLineBreak, skipWhitespace } from './markup';
import { SIGNATURE_END, SIGNATURE_START } from './signatureBlock';
import { normalizeComposerEditorHtml } from './wrappers';

/** Says where the quote of a draft begins. Nothing that a writer pastes and nothing that is quoted holds such a sign. */
const QUOTE_START = '<!--vm-quote-start-->';
const SIGNS = [QUOTE_START, SIGNATURE_START, SIGNATURE_END];

export const joinDraftParts = (html: string, quote: string | null): string =>
  quote ? html + QUOTE_START + quote : html;

/** The line breaks that other mail programs leave at the top of an answer belong to none of its paragraphs. */
export function normalizeComposerDraftMainHtmlForEditor(html: string): string {
  const content = normalizeComposerEditorHtml(html);
  let start = 0;
  for (let next = skipLineBreak(content, 0); next !== start; next = skipLineBreak(content, start)) {
    start = skipWhitespace(content, next);
  }
  return normalizeComposerSignatureSpacing(content.slice(start));
}

/**
 * Parts the text of a draft from what it quotes. One that was written elsewhere has no sign: there only an element that
 * says itself that it is a quote, and ends the draft, counts as one. Whatever else could be the writer's own words stays
 * where it can be written on.
 */
export function splitComposerDraftHtml(body: string): { html: string; blockquote: string | null } {
  const content = processHtmlForEmail(normalizeComposerEditorHtml(body), SIGNS).trim();
  const sign = content.indexOf(QUOTE_START);
  const start = sign === -1 ? findLastQuote(content) : sign;
  const quote = content.slice(start).replaceAll(QUOTE_START, '').trim();
  const main = normalizeComposerDraftMainHtmlForEditor(content.slice(0, start));
  return { html: main || COMPOSER_DEFAULT_HTML, blockquote: quote || null };
}

/** Where the quote begins with which a closed text ends; else the text's end. */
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
