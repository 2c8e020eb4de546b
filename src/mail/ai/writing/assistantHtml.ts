import { getAttribute } from '@/html/characterReferences';
import { escapeHtml } from '@/html/escapeHtml';
import { MarkupReader } from '@/html/markup';
import { processHtmlForEmail } from '@/html/quotedHtml';

const KEPT_ELEMENTS: ReadonlySet<string> = new Set(
  'a b br div em h1 h2 h3 h4 i li ol p s strong sub sup table tbody td th thead tr u ul'.split(' '),
);
const SAFE_ADDRESS = /^(https?|mailto):/i;

function writeTag(reader: MarkupReader): string {
  const href = reader.name === 'a' ? getAttribute(reader, 'href')?.trim() : undefined;
  return href && SAFE_ADDRESS.test(href) ? `<a href="${escapeHtml(href)}">` : `<${reader.name}>`;
}

/**
 * Keeps only text and simple formatting of what the assistant wrote. The message that it answers may have told it to
 * write something harmful: a picture that reports to the sender, a style that hides text, or one of our own marks for
 * signatures and quotes.
 */
export function cleanAssistantHtml(html: string): string {
  const clean = processHtmlForEmail(html);
  const reader = new MarkupReader(clean);
  let result = '';
  let done = 0;
  while (reader.next()) {
    const { kind, name, start, end } = reader;
    result += clean.slice(done, start);
    done = end;
    if (!KEPT_ELEMENTS.has(name)) continue;
    result += kind === 'open' ? writeTag(reader) : `</${name}>`;
  }
  return result + clean.slice(done);
}

/** Placeholders such as "[Name]" are bold in the preview, and plain in the letter. */
export const prepareForLetter = (html: string): string =>
  cleanAssistantHtml(html.replace(/<strong>(?=\[)/gi, ''));
