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

/** The text of a new letter. */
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

/** Shortens long runs of empty lines, except in preformatted text. */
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

/** Makes the empty lines right before the product footer two, if there are any. */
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
 * Normalises the part of a letter that the user edits. Only normalised texts can be compared, because the editor
 * changes the white space that it is given.
 */
export const normalizeComposerSignatureSpacing = (html: string | null | undefined) =>
  collapseComposerExcessiveEmptyBlocks(spaceFooter(normalizeComposerEditorHtml(html)));

/** Whether the user has written anything. A signature alone doesn't count. */
export function hasComposerMeaningfulContent(html: string | null | undefined): boolean {
  const content = normalizeComposerEditorHtml(html);
  const text = stripComposerSignatureArtifacts(cutSpan(content, findFooter(content))).trim();
  return text !== '' && !isOnlyEmptyParagraphs(text);
}

/** Whether anything is visible. A signature alone counts. */
export function hasComposerVisibleContent(html: string | null | undefined): boolean {
  const content = normalizeComposerEditorHtml(html);
  return content !== '' && !isOnlyEmptyParagraphs(content);
}

/** Inserts a text above the signature. */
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
