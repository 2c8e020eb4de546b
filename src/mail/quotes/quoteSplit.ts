import { createLookahead, MarkupReader } from '@/html/markup';

export interface QuoteSplit {
  /** What the sender wrote now. */
  html: string;
  /** The earlier messages that follow it, with the styles of the whole. */
  blockquote?: string;
}

/** What may follow a quote that still ends the message: a name, a line of a signature. */
const MAX_TRAILING_LETTERS = 40;
/** Between "On" and "wrote:". */
const MAX_ATTRIBUTION = 300;

const BLOCKS = new Set([
  'p',
  'div',
  'table',
  'tr',
  'td',
  'li',
  'ul',
  'ol',
  'h1',
  'h2',
  'h3',
  'h4',
  'h5',
  'h6',
]);
const VOID_ELEMENTS = new Set(['br', 'hr', 'img', 'input', 'meta', 'wbr']);

interface Span {
  start: number;
  end: number;
}

interface Text extends Span {
  /** Where the tag in front of it begins, if that is an opening one. */
  tagStart?: number;
  /** Whether the text stands in the element that the tag opened. */
  isInside: boolean;
}

/** What there is to see in a body, and what could be its quote. */
interface Outline {
  texts: Text[];
  images: Span[];
  styles: Span[];
  blockquotes: Span[];
  /** The first element of the quote's class. */
  marked?: Span;
}

/** Divides a body into new text and quote, so that the reader can fold the quote away. */
export function divideMobileQuotesHtml(html: string, className = 'gmail_quote'): QuoteSplit {
  try {
    const outline = readOutline(html, className);
    const quote = findQuotedElement(html, outline) ?? findAttribution(html, outline);
    if (!quote) return { html };
    const { start, reopened = '' } = quote;
    const styles = outline.styles
      .filter(({ end }) => end <= start)
      .map((style) => html.slice(style.start, style.end));
    const main = html.slice(0, start).trim();
    return {
      // A page of no height would never say that it is ready.
      html: hasContent(html, outline, start) ? main : `${main}<p></p>`,
      blockquote: [...styles, reopened + html.slice(start).trim()].join('\n'),
    };
  } catch (error) {
    console.error('Error dividing quotes HTML:', error);
    return { html };
  }
}

function readOutline(html: string, className: string): Outline {
  const reader = new MarkupReader(html);
  const findClass = createLookahead((from) => html.indexOf(className, from));
  const outline: Outline = { texts: [], images: [], styles: [], blockquotes: [] };
  const openQuotes: Span[] = [];
  let markedName = '';
  let markedDepth = 0;
  let text: Text = { start: 0, end: 0, isInside: false };
  const endText = (end: number) => {
    if (text.start < end) outline.texts.push({ ...text, end });
  };
  while (reader.next()) {
    const { kind, name, start, end, rawTextEnd } = reader;
    endText(start);
    const isOpening = kind === 'open';
    text = { start: end, end, tagStart: isOpening ? start : undefined, isInside: !VOID_ELEMENTS.has(name) };

    if (
      isOpening &&
      !outline.marked &&
      findClass(start) !== -1 &&
      findClass(start) < end &&
      hasClass(reader, className)
    ) {
      outline.marked = { start, end: Number.POSITIVE_INFINITY };
      markedName = name;
    }
    if (markedName && name === markedName) {
      markedDepth += isOpening ? 1 : -1;
      if (!markedDepth) {
        outline.marked!.end = end;
        markedName = '';
      }
    }

    if (name === 'img') outline.images.push({ start, end });
    else if (name === 'blockquote' && isOpening) {
      const quote = { start, end: Number.POSITIVE_INFINITY };
      outline.blockquotes.push(quote);
      openQuotes.push(quote);
    } else if (name === 'blockquote') {
      const quote = openQuotes.pop();
      if (quote) quote.end = end;
    } else if (rawTextEnd !== -1) {
      if (reader.next() && name === 'style') outline.styles.push({ start, end: reader.end });
      text = { start: reader.end, end, isInside: false };
    }
  }
  endText(html.length);
  return outline;
}

function hasClass(reader: MarkupReader, className: string): boolean {
  const place = reader.findAttribute('class');
  return Boolean(
    place && reader.html.slice(place.valueStart, place.valueEnd).split(/\s+/).includes(className),
  );
}

const countLetters = (text: string) => text.replace(/&nbsp;|&#160;|\s+/g, '').length;

/** An element ends the message when it ends behind this place: then hardly anything follows it. */
function findEnding(html: string, { texts, images }: Outline): number {
  const lastImage = images.at(-1)?.end ?? 0;
  let letters = 0;
  for (let index = texts.length - 1; index >= 0; index--) {
    const { start, end } = texts[index]!;
    letters += countLetters(html.slice(start, end));
    if (letters > MAX_TRAILING_LETTERS) return Math.max(lastImage, end);
  }
  return lastImage;
}

interface QuoteStart {
  start: number;
  /** The tag of the element that the split cuts in two; the quote needs its style as well. */
  reopened?: string;
}

function findQuotedElement(html: string, outline: Outline): QuoteStart | undefined {
  const { marked, blockquotes } = outline;
  const ending = findEnding(html, outline);
  return [...(marked ? [marked] : []), ...blockquotes].find(({ end }) => end >= ending);
}

/** Mail without any such element still says "On … wrote:" above its quote. */
function findAttribution(html: string, { texts }: Outline): QuoteStart | undefined {
  const findWrote = createLookahead((from) => html.indexOf('wrote:', from));
  for (const text of texts) {
    const content = html.slice(text.start, text.end);
    let checked = 0;
    for (const { index } of content.matchAll(/On\s/g)) {
      const before = content.slice(checked, index);
      const isAtStart = isLineStart(before, checked === 0);
      checked = index;
      const start = text.start + index;
      const wrote = findWrote(start + 3);
      if (!isAtStart || wrote === -1 || wrote - start - 3 > MAX_ATTRIBUTION) continue;
      if (holdsBlock(html.slice(start, wrote))) return undefined;
      const { tagStart, isInside } = text;
      if (tagStart === undefined) return { start };
      if (!content.slice(0, index).trim()) return { start: tagStart };
      return { start, reopened: isInside ? html.slice(tagStart, text.start) : '' };
    }
  }
  return undefined;
}

function isLineStart(before: string, isWhole: boolean): boolean {
  const line = before.trimEnd();
  return (isWhole && !line) || /(?:>|&gt;)$/.test(line) || before.slice(line.length).includes('\n');
}

function holdsBlock(html: string): boolean {
  const reader = new MarkupReader(html);
  while (reader.next()) if (reader.kind === 'open' && BLOCKS.has(reader.name)) return true;
  return false;
}

function hasContent(html: string, { texts, images }: Outline, end: number): boolean {
  if (images[0] && images[0].start < end) return true;
  return texts.some(
    (text) => text.start < end && countLetters(html.slice(text.start, Math.min(text.end, end))) > 0,
  );
}
