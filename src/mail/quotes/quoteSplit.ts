import { MarkupReader } from '@/html/markup';
import { findKnownQuote } from './knownQuote';
import { ATTRIBUTION_DATE, ATTRIBUTION_END } from './quoteHeads';
import { type Outline, type OwnLine, readOutline } from './quoteOutline';

export interface QuoteSplit {
  /** The sender's new text. */
  html: string;
  /** The quoted messages after it, with the styles of the whole body. */
  blockquote?: string;
}

/** The most characters between "On" and "wrote:". */
const MAX_ATTRIBUTION = 300;
/** Includes "On", "wrote:" and the blanks around them. */
const LONGEST_ATTRIBUTION = MAX_ATTRIBUTION + 40;
/** "On" at the beginning of a line. */
const LINE_START = /(?:^|>|&gt;|\n)\s*On\s/g;
const LINE_START_REACH = 10;
const BLOCK = /^(?:p|div|table|t[rd]|li|[uo]l|h[1-6])$/;

/**
 * Divides a body into new text and quote, so that the reader can fold the quote. The quote reaches to the end of the
 * message and contains no text of the sender. `getEarlier` returns messages that this one may answer. It is called only
 * if the quote isn't marked.
 */
export function divideMobileQuotesHtml(
  html: string,
  className = 'gmail_quote',
  getEarlier: () => readonly string[] = () => [],
): QuoteSplit {
  try {
    const outline = readOutline(html, className);
    const quote =
      findQuotedElement(outline) ??
      findAttribution(html, outline) ??
      cutAt(html, outline, findKnownQuote(html, outline, getEarlier));
    if (!quote) return { html };
    const { start, reopened = '' } = quote;
    // The quote is shown in another page, which needs the styles and colours of the message too.
    const frame = [...outline.styles, ...(outline.body ? [outline.body] : [])]
      .filter(({ end }) => end <= start)
      .map((part) => html.slice(part.start, part.end));
    const main = html.slice(0, start).trim();
    const hasContent = outline.seenStart < start;
    return {
      // A page without any height would never report that it is ready.
      html: hasContent ? main : `${main}<p></p>`,
      blockquote: [...frame, reopened + html.slice(start).trim()].join('\n'),
    };
  } catch (error) {
    console.error('Error dividing quotes HTML:', error);
    return { html };
  }
}

interface QuoteStart {
  start: number;
  /** The tag of an element that contains both text and quote. The quote needs its style too. */
  reopened?: string;
}

function findQuotedElement({ quotes, ownEnd }: Outline): QuoteStart | undefined {
  const start = quotes.reduce((first, quote) => (quote >= ownEnd && quote < first ? quote : first), Infinity);
  return start === Infinity ? undefined : { start };
}

/** In plain text, a quote is an attribution above lines that begin with ">". */
function findAttribution(html: string, outline: Outline): QuoteStart | undefined {
  const { ownEnd, seenEnd } = outline;
  if (seenEnd <= ownEnd) return undefined;
  const start = findEnglishAttribution(html, ownEnd) ?? findForeignAttribution(html, outline);
  return cutAt(html, outline, start);
}

/** Lets the quote begin at this position, or at the tag directly before it. */
function cutAt(html: string, { texts }: Outline, start: number | undefined): QuoteStart | undefined {
  if (start === undefined) return undefined;
  const text = texts.find(({ end }) => end > start);
  if (text?.tagStart === undefined || text.start > start) return { start };
  if (!html.slice(text.start, start).trim()) return { start: text.tagStart };
  return { start, reopened: text.isInside ? html.slice(text.tagStart, text.start) : '' };
}

function findEnglishAttribution(html: string, ownEnd: number): number | undefined {
  const windowStart = Math.max(0, ownEnd - LONGEST_ATTRIBUTION - LINE_START_REACH);
  const before = html.slice(windowStart, ownEnd);
  const wrote = /wrote:(?:\s|&nbsp;)*$/.exec(before)?.index;
  if (wrote === undefined) return undefined;
  const starts = Array.from(before.matchAll(LINE_START), ({ index, 0: found }) => index + found.length - 3);
  const on = starts.at(-1);
  if (on === undefined || wrote - on - 3 > MAX_ATTRIBUTION || holdsBlock(before.slice(on, wrote))) {
    return undefined;
  }
  return windowStart + on;
}

const TIME = /\d\s?[:.h]\s?\d\d(?!\d)/;
/** Exactly one line break, possibly with inline tags around it. */
const WRAP =
  /^(?:[^\S\n]|<\/?(?:a|b|font|span)\b[^>]*>)*(?:\n|<br\b[^>]*>\n?)(?:[^\S\n]|<(?:a|b|font|span)\b[^>]*>)*$/i;
const SENTENCE_END = /[.!?…]\s*$/;

/** Recognises an attribution in any language by its date, its time and the colon at its end. */
function findForeignAttribution(html: string, { ownLines, ownEnd }: Outline): number | undefined {
  let text = '';
  let next = ownEnd;
  for (const line of [...ownLines].reverse()) {
    const isFirst = text === '';
    if (isFirst ? line.end !== ownEnd || !ATTRIBUTION_END.test(line.text) : !isWrapped(html, line, next))
      return undefined;
    text = `${line.text} ${text}`;
    if (text.length > MAX_ATTRIBUTION) return undefined;
    if (TIME.test(text) && ATTRIBUTION_DATE.test(text)) return line.start;
    next = line.start;
  }
  return undefined;
}

const isWrapped = (html: string, { end, text }: OwnLine, next: number) =>
  !SENTENCE_END.test(text) && WRAP.test(html.slice(end, next));

function holdsBlock(html: string): boolean {
  const reader = new MarkupReader(html);
  while (reader.next()) if (reader.kind === 'open' && BLOCK.test(reader.name)) return true;
  return false;
}
