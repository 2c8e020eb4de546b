/**
 * Reads message HTML without building a document: whatever a sender wrote, broken or hostile, gives some text. Every
 * function goes through its input a fixed number of times. A plain pattern would start again at every "<" that nothing
 * closes, which takes seconds for a message made of them.
 */

const HTML_NAMED_ENTITIES = new Map([
  ['amp', '&'],
  ['apos', "'"],
  ['gt', '>'],
  ['laquo', '«'],
  ['lt', '<'],
  ['mdash', '—'],
  ['nbsp', ' '],
  ['ndash', '–'],
  ['quot', '"'],
  ['raquo', '»'],
]);

/** What is no known entity stays as it is written. */
export function decodeHtmlEntities(text: string): string {
  return text.replace(/&(?:#x([\da-f]+)|#(\d+)|([a-z]+));/gi, (reference, hex, decimal, name) => {
    if (name) return HTML_NAMED_ENTITIES.get(name.toLowerCase()) ?? reference;
    const code = hex ? Number.parseInt(hex, 16) : Number.parseInt(decimal, 10);
    return code > 0 && code < 0x110000 ? String.fromCodePoint(code) : reference;
  });
}

interface Span {
  start: number;
  end: number;
}

/** Answers where the next match lies, for places that only grow, and searches each stretch of the text once. */
function createLookahead(text: string, pattern: RegExp): (from: number) => Span | null {
  let next: Span | null | undefined;
  return (from) => {
    if (next === undefined || (next && next.start < from)) {
      pattern.lastIndex = from;
      const match = pattern.exec(text);
      next = match && { start: match.index, end: match.index + match[0].length };
    }
    return next;
  };
}

/** Puts a blank in the place of every element that `findEnd` closes. */
function blankOut(html: string, opening: RegExp, findEnd: (match: RegExpExecArray) => number | undefined) {
  let text = '';
  let done = 0;
  for (let match = opening.exec(html); match; match = opening.exec(html)) {
    const end = findEnd(match);
    if (end === undefined) continue;
    text += `${html.slice(done, match.index)} `;
    done = end;
    opening.lastIndex = end;
  }
  return text + html.slice(done);
}

/** Elements whose content is not for reading. */
const HIDDEN_ELEMENTS = ['script', 'style', 'head', 'title', 'noscript'];

function blankOutHiddenElements(html: string): string {
  const closings = new Map(
    HIDDEN_ELEMENTS.map((name) => [name, createLookahead(html, new RegExp(`</${name}\\s*>`, 'gi'))]),
  );
  return blankOut(
    html,
    /<(script|style|head|title|noscript)\b/gi,
    ({ 1: name = '', index }) => closings.get(name.toLowerCase())?.(index)?.end,
  );
}

function blankOutComments(html: string): string {
  const findEnd = createLookahead(html, /-->/g);
  return blankOut(html, /<!--/g, ({ index }) => findEnd(index + 4)?.end);
}

function blankOutTags(html: string): string {
  const findEnd = createLookahead(html, />/g);
  // "<>" is no tag.
  return blankOut(html, /<(?!>)/g, ({ index }) => findEnd(index)?.end);
}

/** The message as lines of text, without empty ones. */
export function htmlToPlainText(html: string): string {
  const withLines = blankOutComments(blankOutHiddenElements(html))
    .replace(/<br\s*\/?>/gi, '\n')
    .replace(/<\/(?:p|div|tr|li|h[1-6]|table|section)\s*>/gi, '\n')
    .replace(/<\/td\s*>/gi, ' \n');
  return decodeHtmlEntities(blankOutTags(withLines))
    .replace(/(?:[ \t\u00a0\u200b\ufeff]|\u200c|\u200d)+/g, ' ')
    .replace(/ ?\n\s*/g, '\n')
    .trim();
}

export interface AnchorLink {
  href: string;
  /** What the reader sees of it; may be empty. */
  text: string;
}

function readHref(attributes: string): string {
  const [, quoted, apostrophed, bare] =
    /\bhref\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s>]+))/i.exec(attributes) ?? [];
  return quoted ?? apostrophed ?? bare ?? '';
}

/** The links of a message, at most `max`, in their order. */
export function extractAnchors(html: string, max = 400): AnchorLink[] {
  const anchors: AnchorLink[] = [];
  const findTagEnd = createLookahead(html, />/g);
  const findClosing = createLookahead(html, /<\/a\s*>/gi);
  const opening = /<a\b/gi;
  while (anchors.length < max) {
    const match = opening.exec(html);
    const tagEnd = match && findTagEnd(match.index);
    const closing = tagEnd && findClosing(tagEnd.end);
    if (!closing) break;
    opening.lastIndex = closing.end;
    const href = readHref(html.slice(match.index + 2, tagEnd.start));
    if (!href) continue;
    const text = htmlToPlainText(html.slice(tagEnd.end, closing.start)).replace(/\s+/g, ' ').trim();
    anchors.push({ href: decodeHtmlEntities(href.trim()), text });
  }
  return anchors;
}
