import { escapeHtml } from '@/html/escapeHtml';
import { MarkupReader } from '@/html/markup';
import { processHtmlForEmail } from '@/html/quotedHtml';
import { getAttribute } from '@/html/references';

const KEPT_ELEMENTS: ReadonlySet<string> = new Set(
  'a b br div em h1 h2 h3 h4 i li ol p s strong sub sup table tbody td th thead tr u ul'.split(' '),
);
const SAFE_ADDRESS = /^(https?|mailto):/i;

function writeTag(reader: MarkupReader): string {
  const href = reader.name === 'a' ? getAttribute(reader, 'href')?.trim() : undefined;
  return href && SAFE_ADDRESS.test(href) ? `<a href="${escapeHtml(href)}">` : `<${reader.name}>`;
}

/**
 * What the assistant wrote, as text with plain marks. It has read a stranger's letter, and may repeat what that told it to
 * write: no picture that would report to him, no look that hides something, no sign that means a signature or a quote here.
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

/** A place that the writer still has to fill in is bold in the preview, and plain in the letter. */
export const prepareForLetter = (html: string): string =>
  cleanAssistantHtml(html.replace(/<strong>(?=\[)/gi, ''));
