/** The content of these elements is text up to their closing tag, even if it looks like markup. */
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

const EXCLAMATION = 33;
const DOUBLE_QUOTE = 34;
const QUOTE = 39;
const SLASH = 47;
const EQUALS = 61;
const GREATER = 62;
const QUESTION = 63;

const isBlank = (code: number) => code === 32 || code === 10 || code === 13 || code === 9 || code === 12;
const isLetter = (code: number) => (code >= 97 && code <= 122) || (code >= 65 && code <= 90);

/**
 * Returns a search for the next match. Its positions must only grow, so that each part of the text is searched once.
 */
export function createLookahead(find: (from: number) => number): (from: number) => number {
  let next = -2;
  return (from) => {
    if (next !== -1 && next < from) next = find(from);
    return next;
  };
}

/** The positions of an attribute's parts in the text. */
interface AttributePlace {
  start: number;
  nameEnd: number;
  /** The value without its quotes. It is empty for an attribute without a value. */
  valueStart: number;
  valueEnd: number;
  end: number;
}

const PLACES_PER_ATTRIBUTE = 5;
/** Real tags have fewer than 50. Hostile messages may have a hundred thousand. */
const MAX_ATTRIBUTES = 500;

/**
 * Goes through the markup of a message as a browser's tokeniser does, without building a document:
 *
 *     const reader = new MarkupReader(html);
 *     while (reader.next()) if (reader.kind === 'open' && reader.name === 'a') links.push(getAttribute(reader, 'href'));
 *
 * Everything between two pieces of markup is text. An unfinished tag or comment counts as text too, and a raw text
 * element without a closing tag as an ordinary tag: a browser would drop the rest, but the reader should see it.
 *
 * The reader itself holds the current piece, and reads each part of the text a fixed number of times. Hostile messages
 * have hundreds of thousands of tags, and the phone interprets this code.
 */
export class MarkupReader {
  /** A doctype is a "declaration". What browsers read as a comment, such as `<?xml …>`, is a "comment". */
  kind: 'open' | 'close' | 'comment' | 'declaration' = 'comment';
  start = 0;
  end = 0;
  /** A tag's name in lower case. Empty for other markup. */
  name = '';
  nameEnd = 0;
  attributeCount = 0;
  /** Whether the tag has more attributes than this reader keeps. */
  isOverloaded = false;
  /**
   * Whether the tag has the plain form that we write: name in lower case, a blank before each attribute, values in
   * double quotes and without a ">". All browsers read such a tag in the same way.
   */
  isPlain = false;
  /**
   * The end of a raw text element's content, where its closing tag begins. That tag is read next. -1 for all other
   * markup.
   */
  rawTextEnd = -1;

  private position = 0;
  private readonly places: number[] = [];
  private readonly closings = new Map<string, (from: number) => number>();
  private readonly findCommentEnd: (from: number) => number;
  private readonly findRareCommentEnd: (from: number) => number;
  private readonly findTagEnd: (from: number) => number;

  constructor(readonly html: string) {
    this.findCommentEnd = createLookahead((from) => html.indexOf('-->', from));
    this.findRareCommentEnd = createLookahead((from) => html.indexOf('--!>', from));
    this.findTagEnd = createLookahead((from) => html.indexOf('>', from));
  }

  /** Reads the next piece of markup. False when there is none. */
  next(): boolean {
    const { html } = this;
    for (let start = html.indexOf('<', this.position); start !== -1; start = html.indexOf('<', start + 1)) {
      const code = html.charCodeAt(start + 1);
      if (isLetter(code)) return this.readTag('open', start, start + 1);
      if (code === SLASH && isLetter(html.charCodeAt(start + 2)))
        return this.readTag('close', start, start + 2);
      const isComment = code === SLASH || code === EXCLAMATION || code === QUESTION;
      if (isComment && this.readComment(start)) return true;
    }
    this.position = html.length;
    return false;
  }

  /** When an attribute is repeated, the first one counts, as in a browser. */
  findAttribute(name: string): AttributePlace | undefined {
    for (let index = 0; index < this.attributeCount; index++) {
      if (this.getAttributeName(index) === name) return this.getAttributePlace(index);
    }
    return undefined;
  }

  /** The position for another attribute: before the ">", or before the "/" in front of it. */
  get attributesEnd(): number {
    const last = this.attributeCount ? this.getAttributePlace(this.attributeCount - 1).end : this.nameEnd;
    const end = this.end - 1;
    return end > last && this.html.charCodeAt(end - 1) === SLASH ? end - 1 : end;
  }

  /** In lower case. */
  getAttributeName(index: number): string {
    return this.getWrittenName(index).toLowerCase();
  }

  getWrittenName(index: number): string {
    const place = index * PLACES_PER_ATTRIBUTE;
    return this.html.slice(this.places[place], this.places[place + 1]);
  }

  /** Undefined for an attribute without a value. */
  getWrittenValue(index: number): string | undefined {
    const place = index * PLACES_PER_ATTRIBUTE;
    const start = this.places[place + 2]!;
    return start === this.places[place + 1] ? undefined : this.html.slice(start, this.places[place + 3]);
  }

  getAttributePlace(index: number): AttributePlace {
    const { places } = this;
    const place = index * PLACES_PER_ATTRIBUTE;
    return {
      start: places[place]!,
      nameEnd: places[place + 1]!,
      valueStart: places[place + 2]!,
      valueEnd: places[place + 3]!,
      end: places[place + 4]!,
    };
  }

  /**
   * The position of the next closing tag after `from`, which must only grow. -1 when there is none. Only for names from
   * our own code: a sender's name could make the pattern very slow.
   */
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

  /** Continues reading at this position. */
  skipTo(position: number) {
    this.position = position;
  }

  private readTag(kind: 'open' | 'close', start: number, nameStart: number): boolean {
    const { html } = this;
    let place = nameStart;
    let code: number;
    do code = html.charCodeAt(++place);
    while (code !== GREATER && code !== SLASH && !isBlank(code) && place < html.length);
    this.attributeCount = 0;
    this.isOverloaded = false;
    this.isPlain = true;
    const end = code === GREATER ? place + 1 : this.readAttributes(place);
    if (end === -1) {
      this.position = html.length;
      return false;
    }
    this.kind = kind;
    this.start = start;
    this.end = end;
    const written = html.slice(nameStart, place);
    this.name = written.toLowerCase();
    if (this.name !== written) this.isPlain = false;
    this.nameEnd = place;
    this.rawTextEnd =
      kind === 'open' && RAW_TEXT_ELEMENTS.has(this.name) ? this.findClosing(this.name, end) : -1;
    this.position = this.rawTextEnd === -1 ? end : this.rawTextEnd;
    return true;
  }

  /** Returns the end of the tag, or -1. */
  private readAttributes(from: number): number {
    const { html, places } = this;
    const { length } = html;
    const firstTagEnd = this.findTagEnd(from);
    if (firstTagEnd === -1) return -1;
    let place = from;
    let count = 0;
    let isPlain = true;
    while (place < length) {
      let code = html.charCodeAt(place);
      if (code === GREATER) {
        this.attributeCount = Math.min(count, MAX_ATTRIBUTES);
        this.isOverloaded = count > MAX_ATTRIBUTES;
        this.isPlain = isPlain && place === firstTagEnd;
        return place + 1;
      }
      if (isBlank(code)) {
        place++;
        continue;
      }
      if (code === SLASH) {
        if (html.charCodeAt(++place) !== GREATER) isPlain = false;
        continue;
      }
      const start = place;
      if (!isBlank(html.charCodeAt(place - 1))) isPlain = false;
      do code = html.charCodeAt(++place);
      while (code !== EQUALS && code !== GREATER && code !== SLASH && !isBlank(code) && place < length);
      const nameEnd = place;
      let end = place;
      let valueStart = place;
      let valueEnd = place;
      while (isBlank(code)) code = html.charCodeAt(++place);
      if (code === EQUALS) {
        do code = html.charCodeAt(++place);
        while (isBlank(code));
        valueStart = place;
        if (code !== DOUBLE_QUOTE) isPlain = false;
        if (code === DOUBLE_QUOTE || code === QUOTE) {
          valueEnd = html.indexOf(code === QUOTE ? "'" : '"', ++valueStart);
          if (valueEnd === -1) return -1;
          end = valueEnd + 1;
        } else {
          while (code !== GREATER && !isBlank(code) && place < length) code = html.charCodeAt(++place);
          valueEnd = place;
          end = place;
        }
        place = end;
      }
      if (count++ >= MAX_ATTRIBUTES) continue;
      const index = (count - 1) * PLACES_PER_ATTRIBUTE;
      places[index] = start;
      places[index + 1] = nameEnd;
      places[index + 2] = valueStart;
      places[index + 3] = valueEnd;
      places[index + 4] = end;
    }
    return -1;
  }

  private readComment(start: number): boolean {
    const { html } = this;
    const isProper = html.startsWith('<!--', start);
    const end = isProper ? this.findCommentClose(start + 4) : this.findTagEnd(start) + 1;
    if (end <= 0) return false;
    const isDoctype = !isProper && html.slice(start, start + 9).toLowerCase() === '<!doctype';
    this.kind = isDoctype ? 'declaration' : 'comment';
    this.start = start;
    this.end = end;
    this.name = '';
    this.nameEnd = start;
    this.attributeCount = 0;
    this.rawTextEnd = -1;
    this.position = end;
    return true;
  }

  private findCommentClose(from: number): number {
    // `<!-->` and `<!--->` are complete comments.
    if (this.html.startsWith('>', from)) return from + 1;
    if (this.html.startsWith('->', from)) return from + 2;
    const usual = this.findCommentEnd(from);
    const rare = this.findRareCommentEnd(from);
    if (rare !== -1 && (usual === -1 || rare < usual)) return rare + 4;
    return usual === -1 ? -1 : usual + 3;
  }
}
