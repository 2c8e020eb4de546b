/**
 * Finds the markup of a message as a browser's tokeniser finds it, without building a document. Whatever a sender wrote,
 * each stretch of the text is gone through a fixed number of times: a pattern that starts again at every "<" takes
 * seconds for a message made of them.
 */

export interface Attribute {
  /** In lower case. */
  name: string;
  /** Where the name begins and where the value, with its quotes, ends. */
  start: number;
  end: number;
  /** The value without its quotes, as it is written; both are `end` where there is none. */
  valueStart: number;
  valueEnd: number;
}

/** What lies between two pieces of markup is text. */
export interface Markup {
  /** A declaration is a doctype; what browsers take for a comment, such as `<?xml …>`, is one. */
  kind: 'open' | 'close' | 'comment' | 'declaration';
  start: number;
  end: number;
  /** The tag's name in lower case; empty for what is no tag. */
  name: string;
  attributes: readonly Attribute[];
  /** Where the text of an element ends that holds nothing but text; its closing tag is the next markup. */
  rawTextEnd?: number;
}

/** Their content is text up to their closing tag, whatever it looks like. */
const RAW_TEXT_ELEMENTS: ReadonlySet<string> = new Set([
  'iframe',
  'noembed',
  'noframes',
  'noscript',
  'script',
  'style',
  'textarea',
  'title',
  'xmp',
]);

const NO_ATTRIBUTES: readonly Attribute[] = [];

const DOUBLE_QUOTE = 34;
const QUOTE = 39;
const SLASH = 47;
const EQUALS = 61;
const GREATER = 62;

const isBlank = (code: number) => code === 32 || code === 10 || code === 13 || code === 9 || code === 12;
const isLetter = (code: number) => (code >= 97 && code <= 122) || (code >= 65 && code <= 90);

/** Answers where the next match lies, for places that only grow, and searches each stretch of the text once. */
function createLookahead(find: (from: number) => number): (from: number) => number {
  let next = -2;
  return (from) => {
    if (next !== -1 && next < from) next = find(from);
    return next;
  };
}

/**
 * Gives the markup of a text, piece by piece. What a browser would drop because the text ends within it (a tag, a
 * comment) is text here, and an element of raw text that nothing closes is a tag among others: mail is cut off, and its
 * reader wants to see the rest.
 */
export class MarkupReader {
  private position = 0;
  private readonly closings = new Map<string, (from: number) => number>();
  private readonly findCommentEnd: (from: number) => number;
  private readonly findRareCommentEnd: (from: number) => number;
  private readonly findTagEnd: (from: number) => number;

  constructor(private readonly html: string) {
    this.findCommentEnd = createLookahead((from) => html.indexOf('-->', from));
    this.findRareCommentEnd = createLookahead((from) => html.indexOf('--!>', from));
    this.findTagEnd = createLookahead((from) => html.indexOf('>', from));
  }

  next(): Markup | undefined {
    const { html } = this;
    for (let start = html.indexOf('<', this.position); start !== -1; start = html.indexOf('<', start + 1)) {
      const code = html.charCodeAt(start + 1);
      if (isLetter(code)) return this.readTag('open', start, start + 1);
      if (code === SLASH && isLetter(html.charCodeAt(start + 2)))
        return this.readTag('close', start, start + 2);
      const markup = code === SLASH || code === 33 || code === 63 ? this.readComment(start) : undefined;
      if (markup) return markup;
    }
    this.position = html.length;
    return undefined;
  }

  /** Where the next closing tag of that name begins, from a place on that only grows; -1 when there is none. */
  findClosing(name: string, from: number): number {
    let find = this.closings.get(name);
    if (!find) {
      const pattern = new RegExp(`</${name}(?=[\\t\\n\\f\\r />])`, 'gi');
      find = createLookahead((place) => {
        pattern.lastIndex = place;
        return pattern.exec(this.html)?.index ?? -1;
      });
      this.closings.set(name, find);
    }
    return find(from);
  }

  /** Goes on from there. */
  skipTo(position: number) {
    this.position = position;
  }

  private readTag(kind: 'open' | 'close', start: number, nameStart: number): Markup | undefined {
    const { html } = this;
    let place = nameStart + 1;
    let code = html.charCodeAt(place);
    while (code !== GREATER && code !== SLASH && !isBlank(code) && place < html.length) {
      code = html.charCodeAt(++place);
    }
    const name = html.slice(nameStart, place).toLowerCase();
    const attributes = code === GREATER ? NO_ATTRIBUTES : [];
    const end = code === GREATER ? place + 1 : this.readAttributes(place, attributes as Attribute[]);
    if (end === -1) {
      this.position = html.length;
      return undefined;
    }
    this.position = end;
    const tag: Markup = { kind, start, end, name, attributes };
    if (kind === 'open' && RAW_TEXT_ELEMENTS.has(name)) {
      const closing = this.findClosing(name, end);
      if (closing !== -1) {
        tag.rawTextEnd = closing;
        this.position = closing;
      }
    }
    return tag;
  }

  /** Where the tag ends; -1 when it doesn't. */
  private readAttributes(from: number, attributes: Attribute[]): number {
    const { html } = this;
    const { length } = html;
    let place = from;
    while (place < length) {
      let code = html.charCodeAt(place);
      if (code === GREATER) return place + 1;
      if (code === SLASH || isBlank(code)) {
        place++;
        continue;
      }
      const start = place;
      do code = html.charCodeAt(++place);
      while (code !== EQUALS && code !== GREATER && code !== SLASH && !isBlank(code) && place < length);
      const name = html.slice(start, place).toLowerCase();
      let end = place;
      while (isBlank(code)) code = html.charCodeAt(++place);
      if (code !== EQUALS) {
        attributes.push({ name, start, end, valueStart: end, valueEnd: end });
        continue;
      }
      do code = html.charCodeAt(++place);
      while (isBlank(code));
      let valueStart = place;
      let valueEnd: number;
      if (code === DOUBLE_QUOTE || code === QUOTE) {
        valueStart++;
        valueEnd = html.indexOf(code === QUOTE ? "'" : '"', valueStart);
        if (valueEnd === -1) return -1;
        end = valueEnd + 1;
      } else {
        while (code !== GREATER && !isBlank(code) && place < length) code = html.charCodeAt(++place);
        valueEnd = place;
        end = place;
      }
      place = end;
      attributes.push({ name, start, end, valueStart, valueEnd });
    }
    return -1;
  }

  private readComment(start: number): Markup | undefined {
    const { html } = this;
    let end: number;
    if (html.startsWith('<!--', start)) {
      // `<!-->` and `<!--->` are whole comments.
      const early = /^-?>/.exec(html.slice(start + 4, start + 6));
      end = early ? start + 4 + early[0].length : this.findCommentClose(start + 4);
    } else {
      end = this.findTagEnd(start) + 1;
    }
    if (end <= 0) return undefined;
    this.position = end;
    const kind = /^<!doctype/i.test(html.slice(start, start + 9)) ? 'declaration' : 'comment';
    return { kind, start, end, name: '', attributes: NO_ATTRIBUTES };
  }

  private findCommentClose(from: number): number {
    const usual = this.findCommentEnd(from);
    const rare = this.findRareCommentEnd(from);
    if (rare !== -1 && (usual === -1 || rare < usual)) return rare + 4;
    return usual === -1 ? -1 : usual + 3;
  }
}
