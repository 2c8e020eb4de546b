/**
 * These functions compare and cut the composer's HTML as text, without parsing it. So everything else stays as it is,
 * and a signature is found again. They never read a place twice, so that long runs of white space or unclosed tags
 * don't make them slow.
 */

const NO_BREAK_SPACE = 0xa0;
const FIRST_RARE_BLANK = 0x1680;
const ZERO_WIDTH_SPACE = '\u200b';
const ENTITY = '&nbsp;';

function isWhitespace(code: number): boolean {
  if (code === 0x20 || (code >= 0x09 && code <= 0x0d) || code === NO_BREAK_SPACE) return true;
  return code >= FIRST_RARE_BLANK && String.fromCharCode(code).trim() === '';
}

/** Returns the place after the item that begins at `at`, or `at` if none begins there. */
export type Reader = (html: string, at: number) => number;

export const skipWhitespace: Reader = (html, at) => {
  let end = at;
  while (end < html.length && isWhitespace(html.charCodeAt(end))) end++;
  return end;
};

/**
 * `lowerCase` must begin with a character that has no capital. It is compared first, because it differs at most places.
 */
const startsWith = (html: string, lowerCase: string, at: number) =>
  html.charCodeAt(at) === lowerCase.charCodeAt(0) &&
  (html.startsWith(lowerCase, at) || html.slice(at, at + lowerCase.length).toLowerCase() === lowerCase);

const literal =
  (lowerCase: string): Reader =>
  (html, at) =>
    startsWith(html, lowerCase, at) ? at + lowerCase.length : at;

const skipEntity = literal(ENTITY);
const skipParagraphStart = literal('<p>');
const skipParagraphEnd = literal('</p>');

export const skipLineBreak: Reader = (html, at) => {
  if (!startsWith(html, '<br', at)) return at;
  if (html[at + 3] === '>') return at + 4;
  let end = skipWhitespace(html, at + 3);
  if (html[end] === '/') end++;
  return html[end] === '>' ? end + 1 : at;
};

const paragraphOf =
  (skipContent: Reader): Reader =>
  (html, at) => {
    const content = skipParagraphStart(html, at);
    if (content === at) return at;
    const end = skipContent(html, content);
    const after = skipParagraphEnd(html, end);
    return after === end ? at : after;
  };

/** Holds nothing, one line break or one zero-width space. */
export const skipEmptyParagraph = paragraphOf((html, at) =>
  html[at] === ZERO_WIDTH_SPACE ? at + 1 : skipLineBreak(html, at),
);

/** A paragraph that shows as an empty line: it holds only white space, line breaks and zero-width spaces. */
export const skipBlankParagraph = paragraphOf((html, at) => {
  let end = at;
  for (;;) {
    const start = end;
    end = skipWhitespace(html, end);
    if (html[end] === ZERO_WIDTH_SPACE) end++;
    else if (html[end] === '&') end = skipEntity(html, end);
    else end = skipLineBreak(html, end);
    if (end === start) return end;
  }
});

export interface Span {
  start: number;
  end: number;
}

export const cutSpan = (html: string, span: Span | null) =>
  span ? html.slice(0, span.start) + html.slice(span.end) : html;

/** White space before the first item belongs to it. */
interface Run extends Span {
  count: number;
}

const ITEM_START = /<(?:p>(?=[\s<&\u200b])|br)/gi;

/** Finds the runs of an item, which is a line break or a paragraph without text. White space may stand before each. */
export function* findRuns(html: string, skipItem: Reader): Generator<Run> {
  const itemStart = new RegExp(ITEM_START);
  let from = 0;
  for (let match = itemStart.exec(html); match; match = itemStart.exec(html)) {
    const tag = match.index;
    let end = skipItem(html, tag);
    if (end === tag) continue;
    let start = tag;
    while (start > from && isWhitespace(html.charCodeAt(start - 1))) start--;
    let count = 1;
    for (;;) {
      const next = skipWhitespace(html, end);
      const after = skipItem(html, next);
      if (after === next) break;
      end = after;
      count++;
    }
    yield { start, end, count };
    from = end;
    itemStart.lastIndex = end;
  }
}

/** Whether the text is empty paragraphs and white space, and has at least one of them. */
export function isOnlyEmptyParagraphs(html: string): boolean {
  const [run] = findRuns(html, skipEmptyParagraph);
  return !!run && run.start === 0 && skipWhitespace(html, run.end) === html.length;
}

/** Changes the text outside of the named elements; each reaches to the first end tag of its name. */
export function replaceOutside(
  html: string,
  elementNames: readonly string[],
  replace: (stretch: string) => string,
): string {
  const startTag = new RegExp(`<(${elementNames.join('|')})(?![\\w-])`, 'gi');
  const unclosed = new Set<string>();
  let result = '';
  let copied = 0;
  for (let start = startTag.exec(html); start; start = startTag.exec(html)) {
    const name = start[1]!.toLowerCase();
    if (unclosed.has(name)) continue;
    const endTag = new RegExp(`</${name}\\s*>`, 'gi');
    endTag.lastIndex = startTag.lastIndex;
    if (!endTag.test(html)) {
      unclosed.add(name);
      continue;
    }
    result += replace(html.slice(copied, start.index)) + html.slice(start.index, endTag.lastIndex);
    copied = endTag.lastIndex;
    startTag.lastIndex = copied;
  }
  return result + replace(html.slice(copied));
}
