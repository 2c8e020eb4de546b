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

/** They end when an element around them does; others may be left open by whoever wrote them. */
const FRAMES: ReadonlySet<string> = new Set(['article', 'blockquote', 'center', 'div', 'section', 'table']);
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
  const openFrames = new Map<string, number>();
  const marks: Marked[] = [];
  let quoteDepth = 0;
  let line: 'new' | 'own' | 'quoted' = 'new';

  const open = (name: string) => {
    openFrames.set(name, (openFrames.get(name) ?? 0) + 1);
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
    openFrames.set(name, openFrames.get(name)! - 1);
    if (name === 'blockquote') quoteDepth--;
    if (!marked) return;
    marks.pop();
    if (!isWholeQuote(marked)) return;
    outline.quotes.push(marked.start);
    outline.ownEnd = marked.ownEnd;
    for (const mark of marks) mark.hasQuote = true;
  };
  const close = (name: string) => {
    if (!openFrames.get(name)) return;
    while (frames.at(-1)!.name !== name) closeLast();
    closeLast();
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
    const isFrame = FRAMES.has(name);
    if (isFrame || LINE_BREAK.test(name)) line = 'new';
    if (name === 'body' && isOpening && reader.attributeCount > 0) outline.body ??= { start, end };
    if (isFrame && isOpening) open(name);
    else if (isFrame) close(name);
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
