import { divideMobileQuotesHtml } from '@/mail/quotes/quoteSplit';
import { COMPOSER_DEFAULT_HTML, normalizeComposerSignatureSpacing } from './composerHtml';
import { skipLineBreak, skipWhitespace } from './markup';
import { normalizeComposerEditorHtml } from './wrappers';

/** The line breaks that other mail programs leave at the top of an answer belong to none of its paragraphs. */
export function normalizeComposerDraftMainHtmlForEditor(html: string): string {
  const content = normalizeComposerEditorHtml(html);
  let start = 0;
  for (let next = skipLineBreak(content, 0); next !== start; next = skipLineBreak(content, start)) {
    start = skipWhitespace(content, next);
  }
  return normalizeComposerSignatureSpacing(content.slice(start));
}

const QUOTE_ELEMENT = /^(?:<style[^>]*>[^<]*<\/style>\s*)*<(?:div|blockquote)(?![\w-])/i;

/**
 * Parts the text of a draft from what it quotes. Only an element can be a quote: a line such as "On Monday Ann wrote:"
 * may be the writer's own, and would vanish behind the quote's button.
 */
export function splitComposerDraftHtml(body: string): { html: string; blockquote: string | null } {
  const content = normalizeComposerEditorHtml(body);
  if (!content) return { html: COMPOSER_DEFAULT_HTML, blockquote: null };
  const split = divideMobileQuotesHtml(content);
  const blockquote = split.blockquote && QUOTE_ELEMENT.test(split.blockquote) ? split.blockquote : null;
  const html = blockquote === null ? content : split.html;
  return { html: normalizeComposerDraftMainHtmlForEditor(html) || COMPOSER_DEFAULT_HTML, blockquote };
}
