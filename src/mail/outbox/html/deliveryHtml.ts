import { normalizeComposerSignatureSpacing } from './composerHtml';
import { replaceOutside } from './markup';

const CODE_ELEMENTS = ['pre', 'code', 'codeblock'];
/** White space, and the tags that may begin a line. */
const PIECES = /<[^<>]*>|[ \t\u00a0]|&nbsp;/gi;
const NEW_LINE = /^<\/?(?:blockquote|br|d[dlt]|div|h[1-6r]|li|ol|p|t[dhr]|table|ul)(?![\w-])/i;

/**
 * Editors write several blanks as a mix of ordinary and non-breaking ones, which other mail programs show as gaps. Within a
 * line they become one blank. At the beginning of a line they are its indentation, and their visible number stays.
 */
function joinBlanks(html: string, isLineStart: boolean): string {
  let result = '';
  let copied = 0;
  let isIndent = isLineStart;
  let run = { start: 0, end: 0, count: 0, seen: 0 };
  const close = () => {
    if (run.count < 2) return;
    const kept = isIndent ? run.seen : Math.min(run.seen, 1);
    result += html.slice(copied, run.start) + ('&nbsp;'.repeat(kept) || ' ');
    copied = run.end;
  };
  let end = 0;
  for (const { 0: piece, index } of html.matchAll(PIECES)) {
    if (index !== run.end || run.count === 0 || piece[0] === '<') {
      close();
      run = { start: index, end: index, count: 0, seen: 0 };
    }
    if (index !== end && /\S/.test(html.slice(end, index))) isIndent = false;
    end = index + piece.length;
    if (piece[0] === '<') {
      isIndent ||= NEW_LINE.test(piece);
      continue;
    }
    const isOrdinary = piece === ' ' || piece === '\t';
    // An ordinary blank is visible only after a non-breaking one, and only the first of a row.
    if (!isOrdinary || (run.seen > 0 && !/[ \t]/.test(html[index - 1]!))) run.seen++;
    run.end = end;
    run.count++;
  }
  close();
  return result + html.slice(copied);
}

const PARAGRAPH_TAG = /<p(?!\w)[^<>]*>/gi;
const STYLE = /\sstyle\s*=\s*(?:"([^"]*)"|'([^']*)')/i;
const MARGIN = /^\s*margin(-top|-right|-bottom|-left)?\s*:/i;

/**
 * Sets the margin of a paragraph to zero. The user made the distances with empty lines, and other mail programs would
 * add their own margins.
 */
function withoutMargin(tag: string): string {
  const style = STYLE.exec(tag);
  if (!style) return `${tag.slice(0, -1)} style="margin:0;">`;
  const value = style[1] ?? style[2] ?? '';
  const quote = style[1] === undefined ? "'" : '"';
  const kept = value
    .split(';')
    .filter((declaration) => declaration.trim() && !MARGIN.test(declaration))
    .join(';')
    .trim();
  const others = tag.slice(0, style.index) + tag.slice(style.index + style[0].length, -1);
  return `${others.trimEnd()} style=${quote}margin:0;${kept && `${kept};`}${quote}>`;
}

/** Prepares the part that the user has written for other mail programs. */
export function prepareComposerMainHtmlForEmail(html: string | null | undefined): string {
  let isLineStart = true;
  const joined = replaceOutside(normalizeComposerSignatureSpacing(html), CODE_ELEMENTS, (stretch) => {
    const result = joinBlanks(stretch, isLineStart);
    // Each further stretch follows a code element.
    isLineStart = false;
    return result;
  });
  return joined.replace(PARAGRAPH_TAG, withoutMargin);
}

/** The body of a sent message. The quote stays as it is. */
export const buildComposerDeliveryHtml = (mainHtml: string, blockquoteHtml?: string | null) =>
  prepareComposerMainHtmlForEmail(mainHtml) + (blockquoteHtml ?? '');
