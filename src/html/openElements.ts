/** Rules for nesting tags, so that every browser makes the same elements of a text. */

const NAMES = (names: string): ReadonlySet<string> => new Set(names.split(' '));

export const VOID_ELEMENTS = NAMES('area br col embed hr image img input param source track wbr');

const HEADINGS = NAMES('h1 h2 h3 h4 h5 h6');
const CELLS = NAMES('caption td th');
const TABLE_PARTS = new Map([
  ['caption', NAMES('table')],
  ['col', NAMES('table')],
  ['tbody', NAMES('table')],
  ['tfoot', NAMES('table')],
  ['thead', NAMES('table')],
  ['tr', NAMES('table tbody tfoot thead')],
  ['td', NAMES('table tbody tfoot thead tr')],
  ['th', NAMES('table tbody tfoot thead tr')],
]);
const ITEMS = new Map([
  ['li', NAMES('li')],
  ['dd', NAMES('dd dt')],
  ['dt', NAMES('dd dt')],
]);
/** A new list item ends the one before, also when these elements or inline ones are open in it. */
const WITHIN_ITEMS = NAMES('address div p');
const BLOCKS = NAMES(
  'address article aside blockquote caption center dd details dir div dl dt fieldset figcaption figure footer h1 h2 h3 h4 ' +
    'h5 h6 header hgroup li main menu nav ol p pre section summary table tbody td tfoot th thead tr ul',
);
/**
 * A browser closes these elements also across blocks. A closing tag of any other inline element has no effect there.
 */
const FORMATTING = NAMES('a b big code em font i s small strike strong tt u');

/** Deeper nesting is dropped: each closing tag searches through all open elements. */
const MOST = 200;

interface OpenElement {
  name: string;
}

/**
 * The elements that are open at a place in a text. The writer adds the closing tags that a browser would assume, and
 * drops the tags that it would ignore. So nothing in the text can close an element around it.
 */
export class OpenElements<Element extends OpenElement> {
  readonly all: Element[] = [];

  /** The number of elements that stay open around a new one of this name. -1 when it isn't allowed here. */
  findPlace(name: string): number {
    const { all } = this;
    const { length } = all;
    if (length >= MOST) return -1;
    const parents = TABLE_PARTS.get(name);
    if (parents) return this.findLast((open) => parents.has(open)) + 1 || -1;
    if (name === 'table') {
      const around = this.findLast((open) => open === 'table' || CELLS.has(open));
      return around !== -1 && all[around]!.name === 'table' ? around : length;
    }
    if (name === 'a') {
      const around = this.findLast((open) => open === 'a' || CELLS.has(open));
      return around !== -1 && all[around]!.name === 'a' ? -1 : length;
    }
    const items = ITEMS.get(name);
    if (items) {
      const around = this.findLast(
        (open) => items.has(open) || (BLOCKS.has(open) && !WITHIN_ITEMS.has(open)),
      );
      return around !== -1 && items.has(all[around]!.name) ? around : length;
    }
    const place = BLOCKS.has(name) && all[length - 1]?.name === 'p' ? length - 1 : length;
    return HEADINGS.has(name) && HEADINGS.has(all[place - 1]?.name ?? '') ? place - 1 : place;
  }

  /** The number of elements that stay open after a closing tag of this name. -1 when it closes none. */
  findClosed(name: string): number {
    const { all } = this;
    const isHeading = HEADINGS.has(name);
    const isOfTable = name === 'table' || TABLE_PARTS.has(name);
    const endsAcrossBlocks = BLOCKS.has(name) || FORMATTING.has(name);
    for (let index = all.length - 1; index >= 0; index--) {
      const open = all[index]!.name;
      if (open === name || (isHeading && HEADINGS.has(open))) return index;
      const isBarrier = open === 'table' || (!isOfTable && CELLS.has(open));
      if (isBarrier || (!endsAcrossBlocks && BLOCKS.has(open))) return -1;
      if (name === 'li' && (open === 'ul' || open === 'ol')) return -1;
    }
    return -1;
  }

  private findLast(isWanted: (name: string) => boolean): number {
    let index = this.all.length - 1;
    while (index >= 0 && !isWanted(this.all[index]!.name)) index--;
    return index;
  }
}
