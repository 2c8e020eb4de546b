import {
  hasComposerMeaningfulContent,
  insertHtmlBeforeComposerSignature,
} from '@/mail/outbox/html/composerHtml';
import { findFooter } from '@/mail/outbox/html/footer';
import { findSignatureBlock } from '@/mail/outbox/html/signatureBlock';

const EMPTY_LINE = '<p><br></p>';

/** The paragraphs of a letter have no margins: an empty line parts them. */
const partParagraphs = (text: string) => text.replace(/<\/p>\s*(?=<p>)/g, `</p>${EMPTY_LINE}`) + EMPTY_LINE;

/** The empty lines of a letter that nobody has begun make way for its text. */
function withoutEmptyStart(html: string): string {
  if (hasComposerMeaningfulContent(html)) return html;
  const signature = findSignatureBlock(html);
  if (signature) return html.slice(signature.start);
  return findFooter(html) ? html : '';
}

/** The letter with a text that was written for it, above its signature. */
export const insertWrittenText = (html: string, text: string): string =>
  insertHtmlBeforeComposerSignature(withoutEmptyStart(html), partParagraphs(text));
