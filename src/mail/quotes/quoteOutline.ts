import { createLookahead, MarkupReader } from '@/html/markup';
import { getAttribute } from '@/html/references';
import { OpenFrames } from './openFrames';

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
  /** His last lines, as they are written. */
  ownLines: OwnLine[];
}

export interface OwnLine extends Span {
  text: string;
}

/** Long attributions are broken into so many. */
const MOST_OWN_LINES = 3;

const LINE_BREAK =
  /^(?:address|article|aside|blockquote|br|center|d[dlt]|div|footer|h[1-6r]|header|li|main|ol|p|pre|section|t[dhr]|table|ul)$/;
const VOID_ELEMENTS: ReadonlySet<string> = new Set(['br', 'hr', 'img', 'input', 'meta', 'wbr']);

/** What takes room in a line and shows nothing. */
const UNSEEN_SIGNS = String.raw`\s\u00ad\u061c\u200b-\u200f\u202a-\u202e\u2060-\u2069\ufeff`;
const UNSEEN = `(?:[${UNSEEN_SIGNS}]|&(?:nbsp|zwnj|zwj|shy|#160|#8203|#8204|#xa0);)*`;
const SEEN_START = new RegExp(UNSEEN, 'iy');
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

/** Long enough to tell an attribution from a text. */
const LONGEST_ATTRIBUTION = 300;
/** Who wrote when ends so, in any language. */
export const ATTRIBUTION_END = new RegExp(`[:：]${UNSEEN}$`, 'i');

/** A forwarded message is what its sender wants to show. */
function isWholeQuote({ ownText, hasQuote, hasAnswer }: Marked): boolean {
  if (hasAnswer) return false;
  if (!hasQuote) return !/^\s*-{5}/.test(ownText);
  return !ownText || (ownText.length <= LONGEST_ATTRIBUTION && ATTRIBUTION_END.test(ownText));
}

/** Goes through a body once. */
export function readOutline(html: string, quoteClass: string): Outline {
  const reader = new MarkupReader(html);
  const outline: Outline = {
    ...{ texts: [], styles: [], quotes: [] },
    ...{ seenStart: Number.POSITIVE_INFINITY, seenEnd: 0, ownEnd: 0, ownLines: [] },
  };
  const marks: Marked[] = [];
  let quoteDepth = 0;
  let line: 'new' | 'own' | 'quoted' = 'new';

  const addQuote = (start: number) => {
    outline.quotes.push(start);
    const around = marks.at(-1);
    if (around) around.hasQuote = true;
  };
  const frames = new OpenFrames<Marked>(({ name, mark }) => {
    if (name === 'blockquote') quoteDepth--;
    if (!mark) return;
    marks.pop();
    const around = marks.at(-1);
    if (isWholeQuote(mark)) {
      outline.ownEnd = mark.ownEnd;
      addQuote(mark.start);
    } else if (around) around.hasAnswer = true;
  });
  const openFrame = () => {
    const { name, start } = reader;
    if (name === 'blockquote') {
      if (!quoteDepth) addQuote(start);
      quoteDepth++;
    } else if (!quoteDepth && hasClass(reader, quoteClass)) {
      const mark = { start, ownEnd: outline.ownEnd, ownText: '', hasQuote: false, hasAnswer: false };
      marks.push(mark);
      frames.setMark(mark);
    }
  };

  const see = (start: number, end: number, isOwn: boolean) => {
    outline.seenStart = Math.min(outline.seenStart, start);
    outline.seenEnd = end;
    if (!isOwn) return;
    outline.ownEnd = end;
    const mark = marks.at(-1);
    if (mark?.hasQuote) mark.hasAnswer = true;
    else if (mark && mark.ownText.length <= LONGEST_ATTRIBUTION) mark.ownText += html.slice(start, end);
  };
  const keepLine = (start: number, end: number, isNew: boolean) => {
    const { ownLines } = outline;
    if (isNew) ownLines.push({ start, end, text: '' });
    if (ownLines.length > MOST_OWN_LINES) ownLines.shift();
    const last = ownLines.at(-1)!;
    last.end = end;
    if (last.text.length <= LONGEST_ATTRIBUTION) last.text += html.slice(start, end);
  };
  const findLineEnd = createLookahead((from) => html.indexOf('\n', from));
  const readText = (start: number, end: number) => {
    for (let place = start; place < end; ) {
      SEEN_START.lastIndex = place;
      SEEN_START.test(html);
      const seen = Math.min(SEEN_START.lastIndex, end);
      const blankLine = findLineEnd(place);
      if (blankLine !== -1 && blankLine < seen) line = 'new';
      if (seen === end) return;

      QUOTED_LINE.lastIndex = seen;
      const isNew = line === 'new';
      if (isNew) line = QUOTED_LINE.test(html) ? 'quoted' : 'own';
      const lineEnd = findLineEnd(seen);
      const pieceEnd = lineEnd === -1 ? end : Math.min(lineEnd, end);
      const isOwn = !quoteDepth && line === 'own';
      see(seen, pieceEnd, isOwn);
      if (isOwn) keepLine(seen, pieceEnd, isNew || outline.ownLines.length === 0);
      place = pieceEnd;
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
    if (LINE_BREAK.test(name)) line = 'new';
    if (frames.readTag(name, isOpening)) openFrame();
    else if (name === 'body' && isOpening && reader.attributeCount > 0) outline.body ??= { start, end };
    else if (name === 'img' && !isTiny(reader)) see(start, end, !quoteDepth);
    else if (rawTextEnd !== -1) {
      if (reader.next() && name === 'style') outline.styles.push({ start, end: reader.end });
      text = { start: reader.end, end, isInside: false };
    }
  }
  endText(html.length);
  frames.closeAll();
  return outline;
}

function hasClass(reader: MarkupReader, className: string): boolean {
  return Boolean(getAttribute(reader, 'class')?.split(/\s+/).includes(className));
}

/** Pictures that nobody sees tell the sender that his message was opened. */
const isTiny = (image: MarkupReader) =>
  ['width', 'height'].some((name) => /^\s*[01](?:px)?\s*$/.test(getAttribute(image, name) ?? ''));
