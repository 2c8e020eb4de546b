/** A range of the HTML. */
interface Place {
  start: number;
  end: number;
}

interface LineEnd extends Place {
  /** The opening tag of the paragraph or division that ends this line. */
  block?: Place;
  /** Ended by `<br>`. */
  isBreak: boolean;
  /** Ended by a line feed in the HTML: the editor shows a new line there, a message doesn't. */
  isBlank: boolean;
}

/** A line of a signature as the editor shows it. */
export interface Line {
  text: string;
  /** The range of each character of `text`. */
  characters: Place[];
  /** Missing for the last line if nothing follows it. */
  lineEnd?: LineEnd;
  /** The end of the line before it. */
  start: number;
}

const PIECES = /<[^<>]+>|&(?:nbsp|lt|gt|quot|amp);|[\s\S]/g;
const BLOCK = /^<(?:p|div)\b/i;
const BLOCK_END = /^<\/(?:p|div)>$/i;
const BREAK = /^<br\s*\/?>$/i;
const CHARACTERS = new Map([
  ['&nbsp;', ' '],
  ['&lt;', '<'],
  ['&gt;', '>'],
  ['&quot;', '"'],
  ['&amp;', '&'],
]);

function readAllLines(html: string): Line[] {
  const lines: Line[] = [{ text: '', characters: [], start: 0 }];
  const blocks: Place[] = [];
  for (const { 0: piece, index: start } of html.matchAll(PIECES)) {
    const line = lines.at(-1)!;
    const place = { start, end: start + piece.length };
    const isBlock = BLOCK_END.test(piece);
    const isBreak = BREAK.test(piece);
    if (isBlock || isBreak || piece === '\n') {
      line.lineEnd = {
        ...place,
        isBreak,
        isBlank: piece === '\n',
        block: isBlock ? blocks.pop() : undefined,
      };
      lines.push({ text: '', characters: [], start: place.end });
    } else if (BLOCK.test(piece)) blocks.push(place);
    else if (piece.length === 1 || CHARACTERS.has(piece)) {
      line.text += CHARACTERS.get(piece) ?? piece;
      line.characters.push(place);
    }
  }
  return lines;
}

/**
 * The lines of `signatureHtmlToPlainText`: without blank ones at the start and the end, or two empty ones in a row.
 */
export function readLines(html: string): Line[] {
  const all = readAllLines(html);
  const isFilled = ({ text }: Line) => text.trim() !== '';
  const lines = all
    .slice(all.findIndex(isFilled), all.findLastIndex(isFilled) + 1)
    .filter(({ text }, index, shown) => text !== '' || shown[index - 1]?.text !== '');
  const [first, last] = [lines[0], lines.at(-1)];
  if (!first || !last) return [];
  cut(first, first.text.length - first.text.trimStart().length, first.text.length);
  cut(last, 0, last.text.trimEnd().length);
  return lines;
}

function cut(line: Line, from: number, to: number): void {
  line.text = line.text.slice(from, to);
  line.characters = line.characters.slice(from, to);
}
