import { MarkupReader } from '@/html/markup';
import { getAttribute } from '@/html/references';

interface Span {
  start: number;
  end: number;
}

export interface OutlineText extends Span {
  /** Where the tag in front of it begins, if that is an opening one. */
  tagStart?: number;
  /** Whether the text stands in the element that the tag opened. */
  isInside: boolean;
}

/** What somebody sees of a body, parted into what its sender wrote and what is quoted. */
export interface Outline {
  texts: OutlineText[];
  styles: Span[];
  /** The tag of the body, where it has colours or anything else of its own. */
  body?: Span;
  /** Where elements begin that hold nothing but a quote, in no order. */
  quotes: number[];
  /** Of the first thing to see. */
  seenStart: number;
  /** Of the last thing to see. */
  seenEnd: number;
  /** Where the sender's own text ends: whatever is seen behind it is quoted. */
  ownEnd: number;
}

/** Elements whose end is the end of whatever was left open in them. A quote that seems to go on would take an answer along. */
const FRAMES: ReadonlySet<string> = new Set([
  ...[
    'address',
    'article',
    'aside',
    'blockquote',
    'center',
    'dd',
    'details',
    'dir',
    'div',
    'dl',
    'dt',
    'fieldset',
  ],
  ...[
    'figcaption',
    'figure',
    'footer',
    'header',
    'li',
    'main',
    'menu',
    'nav',
    'ol',
    'pre',
    'section',
    'summary',
  ],
  ...['table', 'ul'],
]);
const HEADING = /^h[1-6]$/;
const ITEM = /^(?:d[dt]|li)$/;
const MOST_BOXES = 50;
const CELL = /^(?:caption|t[dh])$/;
/** Where one of them begins or ends, so does everything in the cell before. */
const TABLE_PART = /^(?:caption|t(?:body|d|foot|h|head|r))$/;
const LINE_BREAK = /^(?:address|br|d[dlt]|h[1-6r]|li|ol|p|pre|t[dhr]|ul)$/;
const VOID_ELEMENTS: ReadonlySet<string> = new Set(['br', 'hr', 'img', 'input', 'meta', 'wbr']);

/** What takes room in a line and shows nothing. */
const UNSEEN = String.raw`\s|[\u00ad\u200b-\u200f\u2060\ufeff]|&(?:nbsp|zwnj|zwj|shy|#160|#8203|#8204|#xa0);`;
const SEEN_START = new RegExp(`(?:${UNSEEN})*`, 'iy');
const QUOTED_LINE = /(?:>|&gt;|&#62;)/iy;

/** An element that its class calls a quote. People also write into it: between the quotes, or above them. */
interface Marked {
  start: number;
  /** Of the message, before this element. */
  ownEnd: number;
  ownText: string;
  hasQuote: boolean;
  hasAnswer: boolean;
}

interface Frame {
  name: string;
  marked?: Marked;
}

/** Long enough to tell an attribution from a text. */
const LONGEST_ATTRIBUTION = 300;

/** Who wrote when, in any language: it ends with a colon. A forwarded message is what its sender wants to show. */
function isWholeQuote({ ownText, hasQuote, hasAnswer }: Marked): boolean {
  if (hasAnswer) return false;
  if (!hasQuote) return !/^\s*-{5}/.test(ownText);
  return !ownText || (ownText.length <= LONGEST_ATTRIBUTION && /[:：]$/.test(ownText));
}

export function readOutline(html: string, quoteClass: string): Outline {
  const reader = new MarkupReader(html);
  const outline: Outline = {
    ...{ texts: [], styles: [], quotes: [] },
    ...{ seenStart: Number.POSITIVE_INFINITY, seenEnd: 0, ownEnd: 0 },
  };
  const frames: Frame[] = [];
  /** How many of each are open, in the present cell of each table around the place: what ends there ends nothing outside. */
  const scopes = [new Map<string, number>()];
  const isOpen = (name: string) => Boolean(scopes.at(-1)!.get(name));
  const count = (name: string, change: number) => {
    const scope = scopes.at(-1)!;
    scope.set(name, (scope.get(name) ?? 0) + change);
  };
  const marks: Marked[] = [];
  let quoteDepth = 0;
  let line: 'new' | 'own' | 'quoted' = 'new';

  const open = (name: string) => {
    if (name === 'table') scopes.push(new Map());
    else count(name, 1);
    if (name === 'blockquote') {
      if (!quoteDepth) {
        outline.quotes.push(reader.start);
        for (const mark of marks) mark.hasQuote = true;
      }
      quoteDepth++;
    }
    const isMarked = name !== 'blockquote' && !quoteDepth && hasClass(reader, quoteClass);
    const { ownEnd } = outline;
    const marked = isMarked
      ? { start: reader.start, ownEnd, ownText: '', hasQuote: false, hasAnswer: false }
      : undefined;
    if (marked) marks.push(marked);
    frames.push({ name, marked });
  };
  const closeLast = () => {
    const { name, marked } = frames.pop()!;
    if (name === 'table') scopes.pop();
    else count(name, -1);
    if (name === 'blockquote') quoteDepth--;
    if (!marked) return;
    marks.pop();
    if (!isWholeQuote(marked)) return;
    outline.quotes.push(marked.start);
    outline.ownEnd = marked.ownEnd;
    for (const mark of marks) mark.hasQuote = true;
  };
  const closeDownTo = (name: string) => {
    while (frames.at(-1)!.name !== name) closeLast();
  };
  const close = (name: string) => {
    if (name === 'table' ? scopes.length === 1 : !isOpen(name)) return;
    closeDownTo(name);
    closeLast();
  };
  /** An item ends the one before it, unless more than boxes lies between them. */
  const endsLastItem = (name: string) => {
    const between = frames.slice(-MOST_BOXES).reverse();
    const other = between.find((frame) => frame.name !== 'div' && frame.name !== 'address');
    return !other || other.name === name;
  };

  const see = (start: number, end: number, isOwn: boolean) => {
    outline.seenStart = Math.min(outline.seenStart, start);
    outline.seenEnd = end;
    if (!isOwn) return;
    outline.ownEnd = end;
    const mark = marks.at(-1);
    if (!mark) return;
    if (mark.hasQuote) mark.hasAnswer = true;
    else if (mark.ownText.length <= LONGEST_ATTRIBUTION) mark.ownText += html.slice(start, end);
  };
  const readText = (start: number, end: number) => {
    for (let place = start; place < end; ) {
      const lineEnd = html.indexOf('\n', place);
      const pieceEnd = lineEnd === -1 || lineEnd > end ? end : lineEnd;
      SEEN_START.lastIndex = place;
      SEEN_START.test(html);
      const seen = SEEN_START.lastIndex;
      if (seen >= pieceEnd) {
        // Blank lines may follow each other by the thousand.
        if (html.slice(place, Math.min(seen, end)).includes('\n')) line = 'new';
        place = Math.max(seen, place + 1);
        continue;
      }
      QUOTED_LINE.lastIndex = seen;
      if (line === 'new') line = QUOTED_LINE.test(html) ? 'quoted' : 'own';
      see(seen, pieceEnd, !quoteDepth && line === 'own');
      if (pieceEnd < end) line = 'new';
      place = pieceEnd + 1;
    }
  };

  let text: OutlineText = { start: 0, end: 0, isInside: false };
  const endText = (end: number) => {
    if (text.start >= end) return;
    outline.texts.push({ ...text, end });
    readText(text.start, end);
  };
  while (reader.next()) {
    const { kind, name, start, end, rawTextEnd } = reader;
    endText(start);
    const isOpening = kind === 'open';
    text = { start: end, end, tagStart: isOpening ? start : undefined, isInside: !VOID_ELEMENTS.has(name) };
    const frame = HEADING.test(name) ? 'h' : name;
    const isFrame = frame === 'h' || FRAMES.has(name);
    if (isFrame || LINE_BREAK.test(name)) line = 'new';
    if (scopes.length > 1 && TABLE_PART.test(name)) {
      closeDownTo('table');
      scopes.at(-1)!.set('cell', isOpening && CELL.test(name) ? 1 : 0);
    }
    // Only a cell can hold another table.
    if (isOpening && name === 'table' && scopes.length > 1 && !isOpen('cell')) close('table');
    if (isOpening && ITEM.test(name) && isOpen(name) && endsLastItem(name)) close(name);
    if (name === 'body' && isOpening && reader.attributeCount > 0) outline.body ??= { start, end };
    if (isFrame && isOpening) open(frame);
    else if (isFrame) close(frame);
    else if (name === 'img' && !isTiny(reader)) see(start, end, !quoteDepth);
    else if (rawTextEnd !== -1) {
      if (reader.next() && name === 'style') outline.styles.push({ start, end: reader.end });
      text = { start: reader.end, end, isInside: false };
    }
  }
  endText(html.length);
  while (frames.length > 0) closeLast();
  return outline;
}

function hasClass(reader: MarkupReader, className: string): boolean {
  return Boolean(getAttribute(reader, 'class')?.split(/\s+/).includes(className));
}

/** Pictures that nobody sees tell the sender that his message was opened. */
const isTiny = (image: MarkupReader) =>
  ['width', 'height'].some((name) => /^\s*[01](?:px)?\s*$/.test(getAttribute(image, name) ?? ''));
