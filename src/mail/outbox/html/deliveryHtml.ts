import { normalizeComposerSignatureSpacing } from './composerHtml';
import { replaceOutside } from './markup';

const CODE_ELEMENTS = ['pre', 'code', 'codeblock'];
const BLANKS = /[ \t\u00a0]|&nbsp;/gi;

/** Editors write blanks in pairs of kinds, which other mail programs show as gaps. */
function joinBlanks(html: string): string {
  let result = '';
  let copied = 0;
  let run = { start: 0, end: 0, count: 0, isUnbreakable: false };
  const close = () => {
    if (run.count < 2) return;
    result += html.slice(copied, run.start) + (run.isUnbreakable ? '&nbsp;' : ' ');
    copied = run.end;
  };
  for (const { 0: blank, index } of html.matchAll(BLANKS)) {
    if (index !== run.end || run.count === 0) {
      close();
      run = { start: index, end: index, count: 0, isUnbreakable: false };
    }
    run.end += blank.length;
    run.count++;
    run.isUnbreakable ||= blank !== ' ' && blank !== '\t';
  }
  close();
  return result + html.slice(copied);
}

const PARAGRAPH_TAG = /<p(?!\w)[^<>]*>/gi;
const STYLE = /\sstyle\s*=\s*(?:"([^"]*)"|'([^']*)')/i;
const MARGIN = /^\s*margin(-top|-right|-bottom|-left)?\s*:/i;

/** Paragraphs stand apart by the empty lines that the user made, not by the margins of who reads. */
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

/** The main part as other mail programs show it best. */
export const prepareComposerMainHtmlForEmail = (html: string | null | undefined) =>
  replaceOutside(normalizeComposerSignatureSpacing(html), CODE_ELEMENTS, joinBlanks).replace(
    PARAGRAPH_TAG,
    withoutMargin,
  );

/** The body of every message that is sent. The quote travels as it came. */
export const buildComposerDeliveryHtml = (mainHtml: string, blockquoteHtml?: string | null) =>
  prepareComposerMainHtmlForEmail(mainHtml) + (blockquoteHtml ?? '');
