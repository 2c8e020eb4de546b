import { decodeText } from '@/html/characterReferences';
import { FORWARDED, LABEL } from './quoteHeads';
import { type Outline, readOutline } from './quoteOutline';

/** In characters. The end of a message may equal a shorter text by chance. */
const FEWEST_CHARACTERS = 12;
/** The longest head above the quote, with sender, date, recipients and subject. */
const LONGEST_HEAD = 4000;
/** The line above the head, drawn by HTML or written with dashes. */
const LINE = /<hr\b|<div\b[^<>]{0,300}border-top:\s?solid|-{5}[^-\n<]{2,60}-{5}|_{10}/gi;
const FEWEST_COLONS = 3;
const DRAWN_TEXT = /^-{5}[^-]*-{5}|^_+/;
const PIECE = /&#?\w{1,10};|[\s\S]/g;

const readCharacters = (text: string) => decodeText(text).replace(/[^\p{L}\p{N}]+/gu, '');

const spell = (html: string, { texts }: Outline) =>
  texts.map(({ start, end }) => readCharacters(html.slice(start, end)));

/**
 * Finds a quote that the sender's program didn't mark. It counts only if the message ends with exactly the words of an
 * earlier one: then the sender wrote nothing between them. Returns where the quote begins.
 */
export function findKnownQuote(
  html: string,
  outline: Outline,
  getEarlier: () => readonly string[],
): number | undefined {
  const earlier = hasLine(html) ? getEarlier() : [];
  if (earlier.length === 0) return undefined;
  const pieces = spell(html, outline);
  const characters = pieces.join('');
  for (const message of earlier) {
    const known = spell(message, readOutline(message)).join('');
    if (known.length < FEWEST_CHARACTERS || !characters.endsWith(known)) continue;
    const place = findCharacter(html, outline, pieces, characters.length - known.length);
    const from = Math.max(0, place - LONGEST_HEAD);
    const line = Array.from(html.slice(from, place).matchAll(LINE)).at(-1);
    if (line && isHead(html.slice(from + line.index, place))) return from + line.index;
  }
  return undefined;
}

/** Whether the text names the sender, the date and so on. A text of the sender below a line doesn't. */
function isHead(html: string): boolean {
  if (FORWARDED.test(DRAWN_TEXT.exec(html)?.[0] ?? '')) return false;
  const text = html.replace(/<[^>]*>/g, ' ').replace(DRAWN_TEXT, '');
  return LABEL.test(text.trim()) && text.split(/[:：]/).length > FEWEST_COLONS;
}

const hasLine = (html: string) => html.search(LINE) !== -1;

/** The position after the first `count` letters and digits of the text. */
function findCharacter(html: string, { texts }: Outline, pieces: readonly string[], count: number): number {
  let left = count;
  const index = pieces.findIndex((piece) => {
    if (piece.length > left) return true;
    left -= piece.length;
    return false;
  });
  const { start, end } = texts[index]!;
  for (const piece of html.slice(start, end).matchAll(PIECE)) {
    if (left <= 0 && readCharacters(piece[0])) return start + piece.index;
    left -= readCharacters(piece[0]).length;
  }
  return end;
}
