import { getAttribute } from '@/html/characterReferences';
import { createLookahead, MarkupReader } from '@/html/markup';
import { OpenFrames } from './openFrames';
import {
  ATTRIBUTION_END,
  areForwardHead,
  endWithAttribution,
  LONGEST_ATTRIBUTION,
  UNSEEN,
} from './quoteHeads';

interface Span {
  start: number;
  end: number;
}

interface OutlineText extends Span {
  /** The start of the opening tag directly before the text, if there is one. */
  tagStart?: number;
  /** Whether the text is inside the element of that tag. */
  isInside: boolean;
}

/** Divides a body into its visible parts: the sender's own text and the quotes. */
export interface Outline {
  texts: OutlineText[];
  styles: Span[];
  /** The tag of the body, if it has attributes such as colours. */
  body?: Span;
  /** The starts of all elements that contain only a quote, in no order. */
  quotes: number[];
  /** The start of the first visible text or picture. */
  seenStart: number;
  /** The end of the last visible text or picture. */
  seenEnd: number;
  /** The end of the sender's own text. Everything visible after it is quoted. */
  ownEnd: number;
  /** The last lines of the sender's own text, as written in the HTML. */
  ownLines: OwnLine[];
}

export interface OwnLine extends Span {
  text: string;
}

/** The most lines over which programs wrap a long attribution. */
const MOST_OWN_LINES = 3;

const LINE_BREAK =
  /^(?:address|article|aside|blockquote|br|center|d[dlt]|div|footer|h[1-6r]|header|li|main|ol|p|pre|section|t[dhr]|table|ul)$/;
const VOID_ELEMENTS: ReadonlySet<string> = new Set(['br', 'hr', 'img', 'input', 'meta', 'wbr']);

const SEEN_START = new RegExp(UNSEEN, 'iy');
const QUOTED_LINE = /(?:>|&gt;|&#62;)/iy;

/** An element that may be a quote. This is decided at its end. Until then its text counts as the sender's own. */
interface Candidate {
  start: number;
  isBlock: boolean;
  /** The sender's program has marked it as a quote. */
  isMarked: boolean;
  /** The lines before it are an attribution. */
  isAttributed: boolean;
  /** It follows directly after a forwarded message, or after the head of one. */
  isForwarded: boolean;
  /** The outline's values before this element. If it is a quote, they are restored. */
  ownEnd: number;
  ownLines: OwnLine[];
  /** Its first lines of text. */
  head: string[];
  hasQuote: boolean;
  /** It contains text of the sender after a quote. */
  hasAnswer: boolean;
}

/** Real quotes are never nested deeper. */
const MOST_CANDIDATES = 100;
/** Enough for the sender, recipient, date and subject of a forwarded message. */
const MOST_HEAD_LINES = 6;

function keepHead(head: string[], text: string, isNew: boolean): void {
  if (head.length > MOST_HEAD_LINES) return;
  const last = head.length - 1;
  if (isNew || last < 0) head.push(text);
  else if (head[last]!.length <= LONGEST_ATTRIBUTION) head[last] += text;
}

const isForward = ({ isForwarded, head }: Candidate) => isForwarded || areForwardHead(head);

/**
 * Only an answered message counts as a quote. A forwarded message is what the sender wants to show, and an indented
 * text is the sender's own.
 */
function isQuote(candidate: Candidate, around: Candidate | undefined): boolean {
  const { isBlock, isMarked, isAttributed, head, hasQuote, hasAnswer } = candidate;
  if (isBlock) {
    const tellsAuthor = head.some((_, index) => endWithAttribution(head.slice(0, index + 1)));
    if (isAttributed || tellsAuthor) return true;
    const isWithinQuote = around !== undefined && !around.isBlock && !isForward(around);
    return (isMarked || isWithinQuote) && !isForward(candidate);
  }
  if (hasAnswer || isForward(candidate)) return false;
  const text = head.join(' ');
  return !hasQuote || !text || (text.length <= LONGEST_ATTRIBUTION && ATTRIBUTION_END.test(text));
}

/** Reads a body. `quoteClass` is the class of marked quotes. Without it, no quotes are searched. */
export const readOutline = (html: string, quoteClass?: string): Outline =>
  new Reading(html, quoteClass).run();

/** Reads a body once, from its start to its end. */
class Reading {
  private readonly outline: Outline = {
    texts: [],
    styles: [],
    quotes: [],
    seenStart: Number.POSITIVE_INFINITY,
    seenEnd: 0,
    ownEnd: 0,
    ownLines: [],
  };
  private readonly reader: MarkupReader;
  private readonly findLineEnd: (from: number) => number;
  private readonly frames = new OpenFrames<Candidate>(({ mark }) => mark && this.judge(mark));
  /** The open elements that may be quotes, the innermost last. */
  private readonly candidates: Candidate[] = [];
  private line: 'new' | 'own' | 'quoted' = 'new';
  /** End of the last forwarded message. */
  private forwardEnd = -1;
  /** The text since the last tag. */
  private text: OutlineText = { start: 0, end: 0, isInside: false };

  constructor(
    private readonly html: string,
    private readonly quoteClass: string | undefined,
  ) {
    this.reader = new MarkupReader(html);
    this.findLineEnd = createLookahead((from) => html.indexOf('\n', from));
  }

  run(): Outline {
    const { reader, outline, frames } = this;
    while (reader.next()) {
      const { kind, name, start, end, rawTextEnd } = reader;
      this.endText(start);
      const isOpening = kind === 'open';
      const tagStart = isOpening ? start : undefined;
      this.text = { start: end, end, tagStart, isInside: !VOID_ELEMENTS.has(name) };
      if (LINE_BREAK.test(name)) this.line = 'new';
      if (frames.readTag(name, isOpening)) this.openFrame();
      else if (name === 'body' && isOpening && reader.attributeCount > 0) outline.body ??= { start, end };
      else if (name === 'img' && !isTiny(reader)) this.see(start, end, true);
      else if (rawTextEnd !== -1) {
        if (reader.next() && name === 'style') outline.styles.push({ start, end: reader.end });
        this.text = { start: reader.end, end, isInside: false };
      }
    }
    this.endText(this.html.length);
    frames.closeAll();
    return outline;
  }

  /** The element that has just begun may be a quote. */
  private openFrame(): void {
    const { reader, outline, quoteClass, candidates } = this;
    if (!quoteClass || candidates.length >= MOST_CANDIDATES) return;
    const { name, start } = reader;
    const isBlock = name === 'blockquote';
    const isMarked = hasClass(reader, quoteClass) || (isBlock && isCited(reader));
    if (!isBlock && !isMarked) return;
    const { ownEnd, ownLines, seenEnd } = outline;
    const before = isBlock && ownLines.at(-1)?.end === seenEnd ? ownLines.map(({ text }) => text) : [];
    const candidate: Candidate = {
      start,
      isBlock,
      isMarked,
      ownEnd,
      ownLines: [...ownLines],
      isAttributed: endWithAttribution(before),
      isForwarded: isBlock && (seenEnd === this.forwardEnd || areForwardHead(before)),
      head: [],
      hasQuote: false,
      hasAnswer: false,
    };
    candidates.push(candidate);
    this.frames.setMark(candidate);
  }

  /** Decides at the end of an element whether it was a quote. */
  private judge(candidate: Candidate): void {
    const { outline, candidates } = this;
    candidates.pop();
    const around = candidates.at(-1);
    if (isQuote(candidate, around)) {
      outline.ownEnd = candidate.ownEnd;
      outline.ownLines = candidate.ownLines;
      outline.quotes.push(candidate.start);
      if (around) around.hasQuote = true;
    } else {
      if (isForward(candidate)) this.forwardEnd = outline.seenEnd;
      if (around && outline.ownEnd > candidate.ownEnd) around.hasAnswer = true;
    }
  }

  private endText(end: number): void {
    const { text } = this;
    if (text.start >= end) return;
    this.outline.texts.push({ ...text, end });
    this.readText(text.start, end);
  }

  private readText(start: number, end: number): void {
    const { html } = this;
    for (let place = start; place < end; ) {
      SEEN_START.lastIndex = place;
      SEEN_START.test(html);
      const seen = Math.min(SEEN_START.lastIndex, end);
      const blankLine = this.findLineEnd(place);
      if (blankLine !== -1 && blankLine < seen) this.line = 'new';
      if (seen === end) return;

      QUOTED_LINE.lastIndex = seen;
      const isNew = this.line === 'new';
      if (isNew) this.line = QUOTED_LINE.test(html) ? 'quoted' : 'own';
      const lineEnd = this.findLineEnd(seen);
      const pieceEnd = lineEnd === -1 ? end : Math.min(lineEnd, end);
      const isOwn = this.line === 'own';
      this.see(seen, pieceEnd, isOwn);
      if (isOwn) this.keepLine(seen, pieceEnd, isNew || this.outline.ownLines.length === 0);
      place = pieceEnd;
    }
  }

  private see(start: number, end: number, isOwn: boolean): void {
    const { outline } = this;
    outline.seenStart = Math.min(outline.seenStart, start);
    outline.seenEnd = end;
    if (!isOwn) return;
    outline.ownEnd = end;
    const candidate = this.candidates.at(-1);
    if (candidate?.hasQuote) candidate.hasAnswer = true;
  }

  private keepLine(start: number, end: number, isNew: boolean): void {
    const { ownLines } = this.outline;
    const text = this.html.slice(start, Math.min(end, start + LONGEST_ATTRIBUTION + 1));
    if (isNew) ownLines.push({ start, end, text: '' });
    if (ownLines.length > MOST_OWN_LINES) ownLines.shift();
    const last = ownLines.at(-1)!;
    last.end = end;
    if (last.text.length <= LONGEST_ATTRIBUTION) last.text += text;

    const candidate = this.candidates.at(-1);
    if (candidate && !candidate.hasQuote) keepHead(candidate.head, text, isNew);
  }
}

function hasClass(reader: MarkupReader, className: string): boolean {
  return Boolean(getAttribute(reader, 'class')?.split(/\s+/).includes(className));
}

const isCited = (block: MarkupReader) =>
  getAttribute(block, 'type')?.trim().toLowerCase() === 'cite' || block.findAttribute('cite') !== undefined;

/** Such pictures only report to the sender that the message was opened. */
const isTiny = (image: MarkupReader) =>
  ['width', 'height'].some((name) => /^\s*[01](?:px)?\s*$/.test(getAttribute(image, name) ?? ''));
