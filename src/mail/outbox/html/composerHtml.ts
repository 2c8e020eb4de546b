import { findFooter, stripComposerSignatureArtifacts } from './footer';
import {
  cutSpan,
  findRuns,
  isOnlyEmptyParagraphs,
  type Reader,
  replaceOutside,
  skipBlankParagraph,
  skipEmptyParagraph,
  skipLineBreak,
  skipWhitespace,
} from './markup';
import { SIGNATURE_START } from './signatureBlock';
import { normalizeComposerEditorHtml } from './wrappers';

/** A message that nobody has written in yet. */
export const COMPOSER_DEFAULT_HTML = '\n<p><br></p>\n<p><br></p>\n<p><br></p>';

const TWO_EMPTY_PARAGRAPHS = '\n<p><br></p>\n<p><br></p>\n';
const MOST_BLANK_PARAGRAPHS = 2;
const MOST_LINE_BREAKS = 7;

function shortenRuns(html: string, skipItem: Reader, most: number, replacement: string): string {
  let result = '';
  let copied = 0;
  for (const { start, end, count } of findRuns(html, skipItem)) {
    if (count <= most) continue;
    result += html.slice(copied, start) + replacement;
    copied = end;
  }
  return result + html.slice(copied);
}

/** Long stretches of empty lines become short ones, except in preformatted text. */
export const collapseComposerExcessiveEmptyBlocks = (html: string) =>
  replaceOutside(html, ['pre'], (stretch) =>
    shortenRuns(
      shortenRuns(stretch, skipBlankParagraph, MOST_BLANK_PARAGRAPHS, TWO_EMPTY_PARAGRAPHS),
      skipLineBreak,
      MOST_LINE_BREAKS,
      '<br>'.repeat(MOST_LINE_BREAKS),
    ),
  );

const skipEmptyLine: Reader = (html, at) => {
  const end = skipEmptyParagraph(html, at);
  return end === at ? skipLineBreak(html, at) : end;
};

/** Empty lines right before the product footer are always two. */
function spaceFooter(html: string): string {
  const footer = findFooter(html);
  if (!footer) return html;
  for (const run of findRuns(html, skipEmptyLine)) {
    if (run.end > footer.start) break;
    if (skipWhitespace(html, run.end) === footer.start) {
      return html.slice(0, run.start) + TWO_EMPTY_PARAGRAPHS + html.slice(footer.start);
    }
  }
  return html;
}

/**
 * The form in which main parts are kept. Two texts show the same message when their normalised forms are equal, and
 * only those may be compared: an editor never gives back the white space that it was given.
 */
export const normalizeComposerSignatureSpacing = (html: string | null | undefined) =>
  collapseComposerExcessiveEmptyBlocks(spaceFooter(normalizeComposerEditorHtml(html)));

/** Whether anything was written: a signature alone is no message. */
export function hasComposerMeaningfulContent(html: string | null | undefined): boolean {
  const content = normalizeComposerEditorHtml(html);
  const text = stripComposerSignatureArtifacts(cutSpan(content, findFooter(content))).trim();
  return text !== '' && !isOnlyEmptyParagraphs(text);
}

/** Whether anything shows, be it only a signature. */
export function hasComposerVisibleContent(html: string | null | undefined): boolean {
  const content = normalizeComposerEditorHtml(html);
  return content !== '' && !isOnlyEmptyParagraphs(content);
}

/** Puts a text where the user would have written it: above the signature. */
export function insertHtmlBeforeComposerSignature(html: string, fragment: string): string {
  const inserted = normalizeComposerEditorHtml(fragment);
  if (!inserted) return html || COMPOSER_DEFAULT_HTML;
  if (!html.trim()) return inserted;

  const block = html.indexOf(SIGNATURE_START);
  if (block !== -1) return html.slice(0, block) + inserted + html.slice(block);

  const content = normalizeComposerSignatureSpacing(html);
  const footer = findFooter(content);
  if (!footer) return content + inserted;
  const before = content.slice(0, footer.start);
  return normalizeComposerSignatureSpacing(
    (hasComposerMeaningfulContent(before) ? before : '') + inserted + content.slice(footer.start),
  );
}
