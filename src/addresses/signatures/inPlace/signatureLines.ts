/** Where something stands in the HTML. */
interface Place {
  start: number;
  end: number;
}

interface LineEnd extends Place {
  /** The opening tag of the paragraph or division that ends here. */
  block?: Place;
  /** A line break element. */
  isBreak: boolean;
  /** Only a line feed between the tags: the editor shows it, and a message doesn't. */
  isBlank: boolean;
}

/** A line of a signature as the editor shows it. */
export interface Line {
  text: string;
  /** One for each letter of the text. */
  letters: Place[];
  /** What ends the line; nothing at the end of the HTML. */
  lineEnd?: LineEnd;
  /** Where the line before it ends. */
  start: number;
}

const PIECES = /<[^<>]+>|&(?:nbsp|lt|gt|quot|amp);|[\s\S]/g;
const BLOCK = /^<(?:p|div)\b/i;
const BLOCK_END = /^<\/(?:p|div)>$/i;
const BREAK = /^<br\s*\/?>$/i;
const LETTERS = new Map([
  ['&nbsp;', ' '],
  ['&lt;', '<'],
  ['&gt;', '>'],
  ['&quot;', '"'],
  ['&amp;', '&'],
]);

function readAllLines(html: string): Line[] {
  const lines: Line[] = [{ text: '', letters: [], start: 0 }];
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
      lines.push({ text: '', letters: [], start: place.end });
    } else if (BLOCK.test(piece)) blocks.push(place);
    else if (piece.length === 1 || LETTERS.has(piece)) {
      line.text += LETTERS.get(piece) ?? piece;
      line.letters.push(place);
    }
  }
  return lines;
}

/** The same lines as those of the signature's text: none is blank at either end, and no two are empty in a row. */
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
  line.letters = line.letters.slice(from, to);
}
