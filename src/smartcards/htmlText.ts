import { type Markup, MarkupReader } from '@/html/markup';
import { decodeAttribute } from '@/html/references';

/** Reads message HTML without building a document: whatever a sender wrote, broken or hostile, gives some text. */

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

/** Elements whose content is not for reading. */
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

function getTextOf({ kind, name, attributes }: Markup): string {
  if (kind === 'open') return name === 'br' && !attributes.length ? '\n' : ' ';
  if (kind !== 'close') return ' ';
  if (name === 'td') return ' \n';
  return LINE_ENDS.test(name) ? '\n' : ' ';
}

/** The message as lines of text, without empty ones. */
export function htmlToPlainText(html: string): string {
  const reader = new MarkupReader(html);
  let text = '';
  let done = 0;
  for (let markup = reader.next(); markup; markup = reader.next()) {
    text += html.slice(done, markup.start) + getTextOf(markup);
    done = markup.end;
    if (markup.kind !== 'open' || !HIDDEN_ELEMENTS.has(markup.name)) continue;
    const closing = reader.findClosing(markup.name, markup.end);
    if (closing === -1) continue;
    reader.skipTo(closing);
    done = closing;
  }
  return decodeHtmlEntities(text + html.slice(done))
    .replace(/(?:[ \t\u00a0\u200b\ufeff]|\u200c|\u200d)+/g, ' ')
    .replace(/ ?\n\s*/g, '\n')
    .trim();
}

export interface AnchorLink {
  href: string;
  /** What the reader sees of it; may be empty. */
  text: string;
}

/** The links of a message, at most `max`, in their order. */
export function extractAnchors(html: string, max = 400): AnchorLink[] {
  const anchors: AnchorLink[] = [];
  const reader = new MarkupReader(html);
  let opening: Markup | undefined;
  for (let markup = reader.next(); markup && anchors.length < max; markup = reader.next()) {
    if (markup.name !== 'a') continue;
    if (markup.kind === 'open') {
      opening ??= markup;
    } else if (opening) {
      const href = opening.attributes.find(({ name }) => name === 'href');
      if (href && href.valueEnd > href.valueStart) {
        const text = htmlToPlainText(html.slice(opening.end, markup.start)).replace(/\s+/g, ' ').trim();
        anchors.push({ href: decodeAttribute(html.slice(href.valueStart, href.valueEnd).trim()), text });
      }
      opening = undefined;
    }
  }
  return anchors;
}
