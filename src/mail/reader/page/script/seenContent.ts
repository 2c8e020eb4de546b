/** What the user sees of a part of the message. Hidden elements have no size, and signs such as dashes don't count. */

const LETTER = /[\p{L}\p{N}]/u;

/** The texts in an element, with the element and the area of each. */
function* findTexts(part: Element): Generator<[HTMLElement, DOMRect]> {
  const words = document.createRange();
  const texts = document.createTreeWalker(part, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const { currentNode: text } = texts;
    if (!LETTER.test(text.nodeValue!)) continue;
    words.selectNodeContents(text);
    const area = words.getBoundingClientRect();
    if (area.width * area.height > 0) yield [text.parentElement!, area];
  }
}

export const hasContent = (part: Element) =>
  LETTER.test(part.textContent) || part.querySelector('img, svg, video') !== null;

export function hasTextBeside(target: Element, parts: readonly Element[]): boolean {
  for (const [element] of findTexts(target)) if (!parts.some((part) => part.contains(element))) return true;
  return false;
}

/** Whether a text or picture would be cut off at the edge of the page, such as an amount in the last column. */
export function isCutOff(part: Element, page: DOMRect): boolean {
  const isOutside = ({ left, right }: DOMRect) => left < page.left - 1 || right > page.right + 1;
  for (const [, area] of findTexts(part)) if (isOutside(area)) return true;
  return Array.from(part.querySelectorAll('img')).some((picture) =>
    isOutside(picture.getBoundingClientRect()),
  );
}

/** Whether a text stands in a column that is too narrow for reading. */
export function isSqueezed(part: Element, pageWidth: number): boolean {
  for (const [, { width, height }] of findTexts(part))
    if (width < pageWidth / 2 && height > width) return true;
  return false;
}

export function readTextSize(part: Element): number {
  for (const [element] of findTexts(part)) return Number.parseFloat(getComputedStyle(element).fontSize);
  return Number.POSITIVE_INFINITY;
}
