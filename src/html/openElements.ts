/** Which tags a text may have at a place, so that every browser makes the same elements of it. */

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
/** The next item ends the last one through these, and through whatever stands in a line. */
const WITHIN_ITEMS = NAMES('address div p');
const BLOCKS = NAMES(
  'address article aside blockquote caption center dd details dir div dl dt fieldset figcaption figure footer h1 h2 h3 h4 ' +
    'h5 h6 header hgroup li main menu nav ol p pre section summary table tbody td tfoot th thead tr ul',
);
/** A browser ends them wherever they are told to end; of others, none ends across a block. */
const FORMATTING = NAMES('a b big code em font i s small strike strong tt u');

/** Nobody reads deeper, and each closing tag looks through all of them. */
const MOST = 200;

export interface OpenElement {
  name: string;
}

/**
 * The elements that are open at a place of a text. What a browser would close by itself is closed in writing, and what
 * it would ignore is left out: then nothing in the text can end an element around it.
 */
export class OpenElements<Element extends OpenElement> {
  readonly all: Element[] = [];

  /** How many stay open around a new element of that name; -1 when it has no place here. */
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

  /** How many stay open after a closing tag of that name; -1 when it closes nothing. */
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
