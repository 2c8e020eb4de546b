/** Elements whose end also closes the elements that are still open in them. `h` stands for all headings. */
const FRAMES: ReadonlySet<string> = new Set([
  ...[
    'address',
    'article',
    'aside',
    'blockquote',
    'center',
    'dd',
    'details',
    'dir',
    'div',
    'dl',
    'dt',
    'fieldset',
  ],
  ...['figcaption', 'figure', 'footer', 'h', 'header', 'li', 'main', 'menu', 'nav', 'ol', 'pre', 'section'],
  ...['summary', 'table', 'ul'],
]);

const ITEM = /^(?:d[dt]|li)$/;
/** More boxes than any real list has between two items. */
const MOST_BOXES = 50;

const CELL = /^(?:caption|t[dh])$/;
/** The beginning or end of one of these closes everything in the current cell. */
const TABLE_PART = /^(?:caption|t(?:body|d|foot|h|head|r))$/;

interface Frame<Mark> {
  name: string;
  mark?: Mark;
}

/**
 * Tracks the elements that are open at a place of a message. It closes them as a browser does: by their own tag, by the
 * tag of an element around them, or by the next list item or cell. If a quote stayed open too long, the text after it
 * would be hidden.
 */
export class OpenFrames<Mark> {
  private readonly frames: Frame<Mark>[] = [];
  /**
   * The number of open elements by name, separately for each open table. A tag in a cell closes nothing outside of the
   * table.
   */
  private readonly scopes = [new Map<string, number>()];

  constructor(private readonly onClose: (frame: Frame<Mark>) => void) {}

  /** Returns whether the tag opened one of the elements in `FRAMES`. */
  readTag(tagName: string, isOpening: boolean): boolean {
    const name = /^h[1-6]$/.test(tagName) ? 'h' : tagName;
    if (this.scopes.length > 1 && TABLE_PART.test(name)) {
      this.closeDownTo('table');
      this.scope.set('cell', isOpening && CELL.test(name) ? 1 : 0);
    }
    if (!FRAMES.has(name)) return false;
    if (!isOpening) {
      this.close(name);
      return false;
    }
    // Only a cell can hold another table.
    if (name === 'table' && !this.isOpen('cell')) this.close('table');
    if (ITEM.test(name) && this.isOpen(name) && this.endsLastItem(name)) this.close(name);
    if (name === 'table') this.scopes.push(new Map());
    else this.count(name, 1);
    this.frames.push({ name });
    return true;
  }

  /** Marks the element that was opened last. */
  setMark(mark: Mark): void {
    this.frames.at(-1)!.mark = mark;
  }

  closeAll(): void {
    while (this.frames.length > 0) this.closeLast();
  }

  private get scope(): Map<string, number> {
    return this.scopes.at(-1)!;
  }

  private isOpen(name: string): boolean {
    return Boolean(this.scope.get(name));
  }

  private count(name: string, change: number): void {
    this.scope.set(name, (this.scope.get(name) ?? 0) + change);
  }

  /** Whether a new item closes the one before. It doesn't if another element than a box is open between them. */
  private endsLastItem(name: string): boolean {
    const between = this.frames.slice(-MOST_BOXES).reverse();
    const other = between.find((frame) => frame.name !== 'div' && frame.name !== 'address');
    return !other || other.name === name;
  }

  private close(name: string): void {
    if (name === 'table' ? this.scopes.length === 1 : !this.isOpen(name)) return;
    this.closeDownTo(name);
    this.closeLast();
  }

  private closeDownTo(name: string): void {
    while (this.frames.at(-1)!.name !== name) this.closeLast();
  }

  private closeLast(): void {
    const frame = this.frames.pop()!;
    if (frame.name === 'table') this.scopes.pop();
    else this.count(frame.name, -1);
    this.onClose(frame);
  }
}
