import {
  hasComposerMeaningfulContent,
  insertHtmlBeforeComposerSignature,
} from '@/mail/outbox/html/composerHtml';
import { findFooter } from '@/mail/outbox/html/footer';
import { findSignatureBlock } from '@/mail/outbox/html/signatureBlock';

const EMPTY_LINE = '<p><br></p>';

/** Paragraphs have no margins in a letter, so an empty line is put between them. */
const partParagraphs = (text: string) => text.replace(/<\/p>\s*(?=<p>)/g, `</p>${EMPTY_LINE}`) + EMPTY_LINE;

/** Removes the empty lines at the start of a letter that has no text yet. */
function withoutEmptyStart(html: string): string {
  if (hasComposerMeaningfulContent(html)) return html;
  const signature = findSignatureBlock(html);
  if (signature) return html.slice(signature.start);
  return findFooter(html) ? html : '';
}

/** Inserts a text of the assistant into the letter, above its signature. */
export const insertWrittenText = (html: string, text: string): string =>
  insertHtmlBeforeComposerSignature(withoutEmptyStart(html), partParagraphs(text));
