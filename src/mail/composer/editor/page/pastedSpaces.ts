/** The sizes of CSS units in pixels. */
const UNITS = new Map([
  ['px', 1],
  ['pt', 4 / 3],
  ['pc', 16],
  ['em', 16],
  ['rem', 16],
  ['cm', 96 / 2.54],
  ['mm', 96 / 25.4],
  ['in', 96],
]);
const LINE = 16;
/** A third of a line. Smaller distances don't look like an empty line. */
const FEWEST_PIXELS = 6;

const PARTED = 'dl,ol,table,tbody,tfoot,thead,tr,ul';
/** These have margins in a letter too. */
const SPACED = 'blockquote,dl,h1,h2,h3,h4,h5,h6,hr,ol,pre,ul';
const BLOCKS = `${PARTED},${SPACED},dd,div,dt,li,p,td,th`;

export const isBlock = (node: Node | null): node is HTMLElement =>
  node instanceof HTMLElement && node.matches(BLOCKS);

const SIDES = ['margin-top', 'margin-bottom'] as const;
type Side = (typeof SIDES)[number];

/** The margins that the letter must know. `spaceParagraphs` removes the others. */
export const listMargins = (element: HTMLElement): readonly Side[] => (element.matches(SPACED) ? SIDES : []);

/** In pixels. */
function readMargin(element: HTMLElement, side: Side): number {
  const value = element.style.getPropertyValue(side);
  const [, number = '', unit = ''] = /^([\d.]+)([a-z]*)$/.exec(value) ?? [];
  if (value) return Number(number) * (UNITS.get(unit) ?? 0);
  return element.matches(`p,${SPACED}`) ? LINE : 0;
}

export const createEmptyLine = () => {
  const paragraph = document.createElement('p');
  paragraph.append(document.createElement('br'));
  return paragraph;
};

/** Whether a block shows as an empty line: it holds only a line break or non-breaking blanks. */
const isEmptyLine = (block: Element) =>
  !/\S/.test(block.textContent!) &&
  !block.querySelector('img,hr,td') &&
  (!!block.querySelector('br') || block.textContent!.includes('\u00a0'));

/**
 * The paragraphs of a letter have no margins. So where a pasted text has some, an empty line takes their place, unless
 * there is one already.
 */
export function spaceParagraphs(text: HTMLElement) {
  if (text.matches(PARTED)) {
    for (const part of Array.from(text.children)) spaceParagraphs(part as HTMLElement);
    return;
  }
  let last: Node | undefined;
  let isLineStart = true;
  /** Since the last content: the widest margin, and the margins that the letter has too. */
  let margin = 0;
  let own: [block: HTMLElement, side: Side][] = [];
  let hasEmptyLine = false;

  function meet(node: Node) {
    const isClose = margin < FEWEST_PIXELS;
    if (last && isClose) for (const [block, side] of own) block.style.setProperty(side, '0');
    if (last && !isClose && own.length === 0 && !hasEmptyLine) separate(last, node);
    last = node;
    margin = 0;
    own = [];
    hasEmptyLine = false;
    isLineStart = false;
  }

  function cross(block: HTMLElement, side: Side) {
    margin = Math.max(margin, readMargin(block, side));
    block.style.removeProperty(side);
    if (block.matches(SPACED)) own.push([block, side]);
    isLineStart = true;
  }

  function read(parent: Node) {
    for (const node of Array.from(parent.childNodes)) {
      if (node.nodeName === 'BR') {
        hasEmptyLine ||= isLineStart;
        isLineStart = true;
      } else if (isBlock(node)) {
        cross(node, 'margin-top');
        if (isEmptyLine(node)) {
          hasEmptyLine = true;
          node.replaceChildren(document.createElement('br'));
        } else if (node.matches(`hr,${PARTED}`)) {
          meet(node);
          spaceParagraphs(node);
        } else read(node);
        cross(node, 'margin-bottom');
      } else if (node instanceof Text ? /\S/.test(node.data) : node.nodeName === 'IMG') meet(node);
      else read(node);
    }
  }
  read(text);
}

function separate(last: Node, next: Node) {
  let place = next;
  while (!place.parentNode!.contains(last)) place = place.parentNode!;
  place.parentNode!.insertBefore(createEmptyLine(), place);
}
