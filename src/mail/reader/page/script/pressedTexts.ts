import { toPlainCharacters } from '@/html/plainCharacters';
import { readSeenText } from './seenText';

/**
 * Runs inside mail pages. Collects the texts that the user may have read as the target of a pressed link. The
 * application compares them with its address. The visible text alone isn't enough, because styles can hide characters
 * in more ways than a script can know. So each text in the source counts too.
 */

/** The number of texts that are read before the link, and after it. */
const MOST_TEXTS = 1000;
/** The number of texts that are sent to the application. */
const MOST_CANDIDATES = 200;
/** The widest gap between two texts of one word, as a part of their height. A blank is wider. */
const WIDEST_GAP = 0.1;
/** In pixels. A link without text may lie between two lines of the text that it covers. */
const REACH = 8;

interface Piece {
  text: string;
  /** A box for each line of the text. */
  boxes: DOMRect[];
  isInLink: boolean;
}

function readPiece(node: Text, link: Element): Piece {
  const { data } = node;
  const range = document.createRange();
  const start = data.length - data.trimStart().length;
  range.setStart(node, start);
  range.setEnd(node, Math.max(start, data.trimEnd().length));
  return {
    text: data.trim(),
    boxes: Array.from(range.getClientRects()),
    isInLink: link.contains(node),
  };
}

/** The texts before and after the link in the source. */
function readPieces(link: Element): Piece[] {
  const pieces: Piece[] = [];
  const walk = (move: 'nextNode' | 'previousNode') => {
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    walker.currentNode = link;
    for (let count = 0; count < MOST_TEXTS && walker[move](); count++) {
      const node = walker.currentNode as Text;
      if (/\S/.test(node.data)) pieces.push(readPiece(node, link));
    }
  };
  walk('nextNode');
  walk('previousNode');
  return pieces;
}

/** Whether the first box ends where the second one begins, on the same line. */
function touches({ right, top, bottom }: DOMRect, { left, top: otherTop, bottom: otherBottom }: DOMRect) {
  const height = Math.min(bottom, otherBottom) - Math.max(top, otherTop);
  return height > 0 && Math.abs(left - right) <= WIDEST_GAP * (bottom - top);
}

/** The characters that touch a text on one side, up to the next blank. */
function readTouching(piece: Piece, pieces: readonly Piece[], side: 'before' | 'after'): string {
  const isBefore = side === 'before';
  const read = new Set([piece]);
  let word = '';
  let edge = piece.boxes.at(isBefore ? 0 : -1);
  while (edge) {
    const end = edge;
    const isNext = (box: DOMRect) => (isBefore ? touches(box, end) : touches(end, box));
    const next = pieces.find((other) => !read.has(other) && other.boxes.some(isNext));
    if (!next) break;
    read.add(next);
    const words = next.text.split(/\s+/);
    word = isBefore ? words.at(-1)! + word : word + words[0]!;
    edge = words.length === 1 ? next.boxes.at(isBefore ? 0 : -1) : undefined;
  }
  return word;
}

export function readPressedTexts(link: Element, { clientX: x, clientY: y }: MouseEvent): string[] {
  const seen = readSeenText(link);
  const pieces = readPieces(link);
  // Only a link without visible content reaches beyond its box. Otherwise an honest text close to a small linked
  // picture would count.
  const reach = seen || link.querySelector('img, svg') ? 0 : REACH;
  const isAtPoint = ({ left, right, top, bottom }: DOMRect) =>
    x >= left - reach && x <= right + reach && y >= top - reach && y <= bottom + reach;
  const pressed = pieces.filter(({ boxes, isInLink }) => isInLink || boxes.some(isAtPoint));
  const words = pressed
    .filter(({ text }) => !/\s/.test(text))
    .slice(0, MOST_CANDIDATES)
    .map(
      (piece) => readTouching(piece, pieces, 'before') + piece.text + readTouching(piece, pieces, 'after'),
    );
  const candidates = new Set([...pressed.map(({ text }) => text), ...words].map(toPlainCharacters));
  return [seen, ...Array.from(candidates).filter((text) => text.includes('.'))].slice(0, MOST_CANDIDATES);
}
