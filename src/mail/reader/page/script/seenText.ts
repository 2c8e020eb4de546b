import { readColor } from '../../html/drawnColors';
import { flatten, getContrast } from '../../html/mailColors';

/** Runs inside mail pages. Reads the visible text of an element, without characters that styles hide. */

const MOST_CHARACTERS = 300;
/** In pixels. Smaller characters count as invisible. */
const SMALLEST_LETTER = 4;
/** The least contrast between a visible character and its background. */
const FAINTEST_CONTRAST = 1.2;
const FAINTEST_OPACITY = 0.1;

interface Character {
  text: string;
  node: Text;
  box: DOMRect;
  /** The block or cell that contains the character. */
  frame: Element | null;
}

const WHITE = { red: 255, green: 255, blue: 255, alpha: 1 };

/** The colour behind an element; undefined where that is a picture. */
export function findGround(element: Element | null) {
  for (let behind = element; behind; behind = behind.parentElement) {
    const { backgroundColor, backgroundImage } = getComputedStyle(behind);
    if (backgroundImage !== 'none' || behind.hasAttribute('background')) return undefined;
    const color = readColor(backgroundColor);
    if (color && color.alpha >= 0.5) return flatten(color, WHITE);
  }
  return WHITE;
}

function isDrawn(element: Element): boolean {
  const { visibility, webkitTextFillColor } = getComputedStyle(element);
  if (visibility !== 'visible') return false;
  const color = readColor(webkitTextFillColor);
  if (!color) return false;
  const ground = findGround(element);
  return !ground || getContrast(flatten(color, ground), ground) >= FAINTEST_CONTRAST;
}

/** The part of the page in which the element isn't cut off by others around it. */
function findWindow(element: Element | null): { left: number; right: number; top: number; bottom: number } {
  const shown = { left: 0, right: window.innerWidth, top: -Infinity, bottom: Infinity };
  for (let frame = element; frame && frame !== document.body; frame = frame.parentElement) {
    const { overflowX, opacity, display } = getComputedStyle(frame);
    if (Number(opacity) < FAINTEST_OPACITY) return { ...shown, right: -Infinity };
    if (overflowX === 'visible' || display === 'inline') continue;
    const { left, right, top, bottom } = frame.getBoundingClientRect();
    shown.left = Math.max(shown.left, left);
    shown.right = Math.min(shown.right, right);
    shown.top = Math.max(shown.top, top);
    shown.bottom = Math.min(shown.bottom, bottom);
  }
  return shown;
}

function findFrame(element: Element | null): Element | null {
  let frame = element;
  while (frame && getComputedStyle(frame).display === 'inline') frame = frame.parentElement;
  return frame;
}

function readCharacters(element: Element): Character[] {
  const characters: Character[] = [];
  const walker = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  const range = document.createRange();
  while (characters.length < MOST_CHARACTERS && walker.nextNode()) {
    const node = walker.currentNode as Text;
    const { parentElement } = node;
    if (!parentElement || !isDrawn(parentElement)) continue;
    const shown = findWindow(parentElement);
    const frame = findFrame(parentElement);
    let place = 0;
    for (const text of node.data.slice(0, MOST_CHARACTERS)) {
      range.setStart(node, place);
      place += text.length;
      range.setEnd(node, place);
      const box = range.getBoundingClientRect();
      const [x, y] = [(box.left + box.right) / 2, (box.top + box.bottom) / 2];
      const isInside = x >= shown.left && x <= shown.right && y >= shown.top && y <= shown.bottom;
      if (isInside && box.width > 0 && box.height >= SMALLEST_LETTER)
        characters.push({ text, node, box, frame });
    }
  }
  return characters;
}

/** Orders the characters as they are on screen. Styles can change the order of the source. */
function toLines(characters: Character[]): Character[][] {
  const lines: Character[][] = [];
  let bottom = -Infinity;
  for (const character of [...characters].sort(
    (a, b) => a.box.top + a.box.bottom - b.box.top - b.box.bottom,
  )) {
    if ((character.box.top + character.box.bottom) / 2 > bottom) {
      lines.push([]);
      bottom = character.box.bottom;
    }
    lines.at(-1)!.push(character);
  }
  return lines.map((line) => line.sort((a, b) => a.box.left - b.box.left));
}

const READS_FROM_THE_RIGHT = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]/;

/** Text that styles add before or after an element, and the `alt` text of a missing picture. */
function readGenerated(element: Element, place: '::before' | '::after'): string {
  const [, text = ''] = /^"(.*)"$/.exec(getComputedStyle(element, place).content) ?? [];
  const isMissing = element instanceof HTMLImageElement && element.complete && element.naturalWidth === 0;
  return isMissing && place === '::before' ? element.alt : text.replace(/\\(.)/g, '$1');
}

export function readSeenText(element: Element): string {
  const elements = [element, ...Array.from(element.querySelectorAll('*'))];
  const before = elements.map((part) => readGenerated(part, '::before'));
  const after = elements.map((part) => readGenerated(part, '::after'));
  return [...before, readWritten(element), ...after].join('').replace(/\s+/g, ' ').trim();
}

function readWritten(element: Element): string {
  const characters = readCharacters(element);
  const isFromTheRight = characters.some(({ text }) => READS_FROM_THE_RIGHT.test(text));
  const seen = isFromTheRight ? characters : toLines(characters).flat();
  return seen
    .map(({ text, node, box, frame }, index) => {
      const before = seen[index - 1];
      const gap = before && before.node !== node ? Math.abs(box.left - before.box.right) : 0;
      // A line break or a hidden character within an address doesn't divide it into two words.
      const isApart = gap > box.height || (gap > 2 && frame !== before?.frame);
      return isApart ? ` ${text}` : text;
    })
    .join('');
}
