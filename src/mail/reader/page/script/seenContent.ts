/** What the user sees of a part of the message. Hidden elements have no size, and signs such as dashes don't count. */

const LETTER = /[\p{L}\p{N}]/u;

interface SeenText {
  element: HTMLElement;
  length: number;
  area: DOMRect;
}

const NONE: ReadonlySet<Node> = new Set();

/** Leaves out what stands in the elements `without`. */
function* findTexts(part: Element, without = NONE): Generator<SeenText> {
  const words = document.createRange();
  const texts = document.createTreeWalker(part, NodeFilter.SHOW_TEXT | NodeFilter.SHOW_ELEMENT, (node) => {
    if (without.has(node)) return NodeFilter.FILTER_REJECT;
    return node.nodeType === Node.TEXT_NODE ? NodeFilter.FILTER_ACCEPT : NodeFilter.FILTER_SKIP;
  });
  while (texts.nextNode()) {
    const { currentNode: text } = texts;
    if (!LETTER.test(text.nodeValue!)) continue;
    words.selectNodeContents(text);
    const area = words.getBoundingClientRect();
    if (area.width * area.height === 0) continue;
    yield { element: text.parentElement!, length: text.nodeValue!.trim().length, area };
  }
}

export const hasContent = (part: Element) =>
  LETTER.test(part.textContent) || part.querySelector('img, svg, video') !== null;

export const hasTextBeside = (target: Element, parts: ReadonlySet<Node>) =>
  !findTexts(target, parts).next().done;

/** Whether a text or picture would be cut off at the edge of the page, such as an amount in the last column. */
export function isCutOff(part: Element, page: DOMRect): boolean {
  const isOutside = ({ left, right }: DOMRect) => left < page.left - 1 || right > page.right + 1;
  for (const { area } of findTexts(part)) if (isOutside(area)) return true;
  return Array.from(part.querySelectorAll('img')).some((picture) =>
    isOutside(picture.getBoundingClientRect()),
  );
}

/** In pixels. Sentences are hard to read in a narrower column. */
export const NARROW_COLUMN = 150;
/** Enough texts to know the columns of a table with thousands of rows. */
const MOST_TEXTS = 200;

/** Finds the columns that are too narrow for their sentences. */
export function findSqueezed(part: Element): HTMLElement[] {
  const found = new Set<HTMLElement>();
  let count = 0;
  for (const { element, length, area } of findTexts(part)) {
    const isSentence = length > 20;
    if (isSentence && area.width < NARROW_COLUMN && area.height > 1.5 * area.width)
      found.add(element.closest('td, th') ?? element);
    if (++count === MOST_TEXTS) break;
  }
  return Array.from(found);
}

/** The size of most texts. The heading of a table is often larger. */
export function readTextSize(part: Element): number {
  const sizes = Array.from(findTexts(part), ({ element }) =>
    Number.parseFloat(getComputedStyle(element).fontSize),
  ).sort((a, b) => a - b);
  return sizes[sizes.length >> 1] ?? Number.POSITIVE_INFINITY;
}
