/*
 * Marks the signature in a letter's HTML with a pair of comments, so that reading, removing and
 * replacing it all work on the span that one search returns.
 */
import { cutSpan, type Span } from './markup';

export const SIGNATURE_START = '<!--vm-signature-start-->';
export const SIGNATURE_END = '<!--vm-signature-end-->';
const GAP = '<p><br></p><p><br></p>';

/** The signature with the comments around it. If there are several, all functions here use the first. */
export function findSignatureBlock(html: string): Span | null {
  const start = html.indexOf(SIGNATURE_START);
  if (start === -1) return null;
  // Searching from `start` skips a stray end comment further up, which would make the span run
  // backwards.
  const end = html.indexOf(SIGNATURE_END, start);
  return end === -1 ? null : { start, end: end + SIGNATURE_END.length };
}

export const findComposerSignatureBlockHtml = (html: string) => {
  const block = findSignatureBlock(html);
  return block && html.slice(block.start, block.end);
};

/**
 * An empty signature gives an empty string; null means that there is no complete block.
 */
export const getComposerSignatureBlockContent = (html: string) =>
  findComposerSignatureBlockHtml(html)?.slice(SIGNATURE_START.length, -SIGNATURE_END.length) ?? null;

export const removeComposerSignatureBlock = (html: string) => {
  const block = findSignatureBlock(html);
  return block ? cutSpan(html, block).trimEnd() : html;
};

export function insertComposerSignatureBlock(html: string, content: string): string {
  const signature = SIGNATURE_START + content + SIGNATURE_END;
  const block = findSignatureBlock(html);
  // A replaced block keeps its place and gets no second gap.
  return block ? html.slice(0, block.start) + signature + html.slice(block.end) : html + GAP + signature;
}
