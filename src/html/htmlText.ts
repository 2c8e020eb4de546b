import { decodeText, getAttribute } from './characterReferences';
import { MarkupReader } from './markup';

/**
 * Reads the text of message HTML without building a document. Broken or hostile HTML gives some text too, and no error.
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

/** Unknown entities stay as they are written. */
export function decodeHtmlEntities(text: string): string {
  return text.replace(/&(?:#x([\da-f]+)|#(\d+)|([a-z]+));/gi, (reference, hex, decimal, name) => {
    if (name) return HTML_NAMED_ENTITIES.get(name.toLowerCase()) ?? reference;
    const code = hex ? Number.parseInt(hex, 16) : Number.parseInt(decimal, 10);
    return code > 0 && code < 0x110000 ? String.fromCodePoint(code) : reference;
  });
}

/** Elements whose content the reader of a message never sees. */
const HIDDEN_ELEMENTS: ReadonlySet<string> = new Set([
  'head',
  'iframe',
  'noembed',
  'noframes',
  'noscript',
  'script',
  'style',
  'title',
]);

const LINE_ENDS = /^(?:p|div|tr|li|h[1-6]|table|section)$/;

function getTextOf({ kind, name, attributeCount }: MarkupReader): string {
  if (kind === 'open') return name === 'br' && !attributeCount ? '\n' : ' ';
  if (kind !== 'close') return ' ';
  if (name === 'td') return ' \n';
  return LINE_ENDS.test(name) ? '\n' : ' ';
}

/**
 * Removes invisible characters: soft hyphens, marks of direction, and the blanks with which senders fill the preview
 * line of mail programs.
 */
const tidyBlanks = (text: string): string =>
  text
    .replace(/(?:\u034f|[\u00ad\u200e\u200f\u2060])+/g, '')
    .replace(/(?:[ \t\u00a0\u2007\u200b\ufeff]|\u200c|\u200d)+/g, ' ')
    .replace(/ ?\n\s*/g, '\n')
    .trimStart();

/**
 * The message as lines of text, without empty lines. Reading stops soon after `enough` characters, which saves time
 * with long messages.
 */
export function htmlToPlainText(html: string, enough = Number.POSITIVE_INFINITY): string {
  const reader = new MarkupReader(html);
  let text = '';
  let raw = '';
  let done = 0;
  while (reader.next()) {
    raw += html.slice(done, reader.start) + getTextOf(reader);
    done = reader.end;
    if (raw.length > enough) {
      text = tidyBlanks(text + decodeText(raw));
      raw = '';
      if (text.length > enough) return text.trimEnd();
    }
    if (reader.kind !== 'open' || !HIDDEN_ELEMENTS.has(reader.name)) continue;
    const closing = reader.findClosing(reader.name, done);
    if (closing === -1) continue;
    reader.skipTo(closing);
    done = closing;
  }
  return tidyBlanks(text + decodeText(raw + html.slice(done))).trimEnd();
}

export interface AnchorLink {
  href: string;
  /** The visible text of the link; may be empty. */
  text: string;
}

/**
 * The first `max` links of a message, in their order. As in a browser, a link ends where the next one begins, or else
 * at the end of the message. Any difference from browsers would let a sender hide a dangerous link from our checks.
 */
export function extractAnchors(html: string, max = 400): AnchorLink[] {
  const anchors: AnchorLink[] = [];
  const reader = new MarkupReader(html);
  let href: string | undefined;
  let contentStart = 0;
  const endLink = (end: number) => {
    if (href) {
      const text = htmlToPlainText(html.slice(contentStart, end)).replace(/\s+/g, ' ').trim();
      anchors.push({ href, text });
    }
    href = undefined;
  };
  while (anchors.length < max && reader.next()) {
    if (reader.name !== 'a') continue;
    endLink(reader.start);
    if (reader.kind === 'close') continue;
    href = getAttribute(reader, 'href')?.trim();
    contentStart = reader.end;
  }
  if (anchors.length < max) endLink(html.length);
  return anchors;
}
