import { FOOTER_LINK_START } from '@/addresses/signatures/signatures';
import { cutSpan, type Span } from './markup';
import { findSignatureBlock } from './signatureBlock';

const PARAGRAPH_EDGE = /<p>|<\/p>/gi;
const FOOTER_START = /^\s*sent\s+from\s+🔒\s*<a href="/i;
const PRODUCT_NAME = /vorlix\s+mail/i;
const LINK_END = /<\/a>$/i;

function isFooterText(paragraph: string): boolean {
  const text = paragraph.replace(/&nbsp;/gi, ' ').trimEnd();
  const start = FOOTER_START.exec(text);
  if (!start || !LINK_END.test(text)) return false;
  const link = start[0].length;
  if (text.slice(link, link + FOOTER_LINK_START.length).toLowerCase() !== FOOTER_LINK_START.toLowerCase()) {
    return false;
  }
  const addressEnd = text.indexOf('"', link);
  const tagEnd = addressEnd === -1 ? -1 : text.indexOf('>', addressEnd);
  return tagEnd !== -1 && PRODUCT_NAME.test(text.slice(tagEnd + 1));
}

/**
 * Finds the first paragraph that is the product footer, with any spacing. It looks at one paragraph at a time:
 * otherwise, text between a changed footer and a later mention of the product would count as a footer.
 */
export function findFooter(html: string): Span | null {
  if (!html.includes('🔒')) return null;
  let start = -1;
  for (const { 0: tag, index } of html.matchAll(PARAGRAPH_EDGE)) {
    if (tag.length === 3) {
      start = index;
    } else if (start !== -1) {
      if (isFooterText(html.slice(start + 3, index))) return { start, end: index + tag.length };
      start = -1;
    }
  }
  return null;
}

/**
 * Whether there is a signature. A product footer counts even without the comments around it, because drafts of other
 * programs have it so.
 */
export const hasComposerSignatureBlock = (html: string) => !!(findSignatureBlock(html) ?? findFooter(html));

export function stripComposerSignatureArtifacts(html: string): string {
  const unsigned = cutSpan(html, findSignatureBlock(html));
  return cutSpan(unsigned, findFooter(unsigned));
}
