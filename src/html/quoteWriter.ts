import { quoteValue } from './attributes';
import { getAttribute } from './characterReferences';
import { escapeHtml } from './escapeHtml';
import { WIDTH_STYLE } from './imageWidth';
import { MarkupReader } from './markup';
import { OpenElements, VOID_ELEMENTS } from './openElements';
import { type Declaration, readStyleAttribute, type StyledElement, StyleSheet } from './styleSheet';

const KEPT_ELEMENTS: ReadonlySet<string> = new Set(
  (
    'a abbr address article aside b bdi bdo big blockquote br caption center cite code col dd del dfn dir div dl ' +
    'dt em figcaption figure font footer h1 h2 h3 h4 h5 h6 header hgroup hr i img ins kbd li main mark menu nav ol p pre ' +
    'q s samp section small span strike strong sub sup table tbody td tfoot th thead time tr tt u ul wbr'
  ).split(' '),
);

/** Removed with their content: fields, drawings, and content that is no text of the message. */
const DROPPED_ELEMENTS: ReadonlySet<string> = new Set(
  'audio canvas datalist dialog map math select style svg textarea title video'.split(' '),
);

const KEPT_ATTRIBUTES: ReadonlySet<string> = new Set(
  (
    'align alt bgcolor border cellpadding cellspacing cite color colspan datetime dir face height href hspace lang nowrap ' +
    'rowspan size span src start title type valign value vspace width'
  ).split(' '),
);
/** Mail applications recognise a quote, and the line above it, by these classes. */
const QUOTE_CLASSES = ['gmail_quote', 'gmail_attr'];

interface Look {
  style: string;
  isHidden: boolean;
  whiteSpace?: string;
}

interface QuotedElement extends StyledElement {
  isHidden: boolean;
  /** The style that keeps the lines of its text. Empty if the text has no such style, or needs none in a `pre`. */
  whiteSpace: string;
  /** Empty when no tag is written for the element, as for a body without styles. */
  writtenName: string;
}

/** A line break between the parts of a table would move out of it. */
const HOLDS_NO_TEXT = /^(?:table|tbody|tfoot|thead|tr)$/;
const KEEPS_LINES = /^(?:pre|pre-wrap|pre-line|break-spaces)$/i;

/** Some mail programs ignore `white-space`. So lines and indents that only this style keeps are written as HTML. */
function writeLines(text: string, whiteSpace: string): string {
  const keepsBlanks = !/^pre-line$/i.test(whiteSpace);
  const spaced = keepsBlanks ? text.replace(/ (?= )|(?<=\n) /g, '\u00a0') : text;
  return spaced.replace(/\r?\n/g, '<br>');
}

/** Styles of the body that the whole message inherits, and its background. */
const BODY_LOOK = /^(?:background|color|direction|font|line-height|text-align)/;

/**
 * Writes a cleaned message as a quote that looks the same in every mail application. All its elements are closed, its
 * style sheets are written into the elements, and content that its reader didn't see is left out.
 */
export function writeQuote(html: string, keptComments: readonly string[] = []): string {
  return new QuoteWriter(html, keptComments).write();
}

class QuoteWriter {
  private readonly reader: MarkupReader;
  private readonly sheet: StyleSheet;
  private readonly open = new OpenElements<QuotedElement>();
  /** A cache, since messages repeat the same styles in every line. */
  private readonly looks = new Map<string, Look>();
  private result = '';
  /** The number of elements around the outermost hidden one. */
  private hiddenFrom = Number.POSITIVE_INFINITY;

  constructor(
    private readonly html: string,
    private readonly keptComments: readonly string[],
  ) {
    this.reader = new MarkupReader(html);
    this.sheet = readStyleSheet(html);
  }

  write(): string {
    const { html, reader, open } = this;
    let textStart = 0;
    while (reader.next()) {
      const { kind, name, start, end } = reader;
      if (textStart < start) this.addText(html.slice(textStart, start));
      textStart = end;
      if (kind === 'open') {
        if (DROPPED_ELEMENTS.has(name)) textStart = this.skipElement();
        else if (KEPT_ELEMENTS.has(name)) this.openElement();
        else if (name === 'body') this.openBody();
      } else if (kind === 'close' && open.all.length) {
        const place = open.findClosed(name);
        if (place !== -1) this.closeDownTo(place);
      } else if (kind === 'comment' && this.keptComments.includes(html.slice(start, end))) {
        this.add(html.slice(start, end));
      }
    }
    this.addText(html.slice(textStart));
    this.closeDownTo(0);
    return this.result;
  }

  private get isHidden(): boolean {
    return this.open.all.length > this.hiddenFrom;
  }

  private add(written: string) {
    if (!this.isHidden) this.result += written;
  }

  private addText(text: string) {
    const { name = '', whiteSpace = '' } = this.open.all.at(-1) ?? {};
    this.add(whiteSpace && !HOLDS_NO_TEXT.test(name) ? writeLines(text, whiteSpace) : text);
  }

  private skipElement(): number {
    const { reader } = this;
    const closing = reader.findClosing(reader.name, reader.end);
    if (closing === -1) return reader.end;
    reader.skipTo(closing);
    return reader.next() ? reader.end : this.html.length;
  }

  private closeDownTo(place: number) {
    const { all } = this.open;
    while (all.length > place) {
      const { writtenName } = all.at(-1)!;
      if (writtenName) this.add(`</${writtenName}>`);
      all.pop();
      if (all.length <= this.hiddenFrom) this.hiddenFrom = Number.POSITIVE_INFINITY;
    }
  }

  private openElement() {
    const { reader, open } = this;
    const { name } = reader;
    const place = open.findPlace(name);
    if (place === -1) return;
    this.closeDownTo(place);
    const element: QuotedElement = {
      name,
      writtenName: name,
      id: '',
      classes: NO_CLASSES,
      isHidden: false,
      whiteSpace: (name !== 'pre' && open.all.at(-1)?.whiteSpace) || '',
    };
    const tag = this.writeTag(element);
    const isVoid = VOID_ELEMENTS.has(name);
    if (element.isHidden) {
      if (isVoid) return;
      this.hiddenFrom = Math.min(this.hiddenFrom, open.all.length);
    } else this.add(tag);
    if (!isVoid) open.all.push(element);
  }

  /** In a quote the body becomes a `div`, so that white text keeps its dark background. */
  private openBody() {
    const { reader, open } = this;
    if (open.all.length || this.result.trim()) return;
    const read = (name: string) => getAttribute(reader, name) ?? '';
    const body = { name: 'body', id: read('id'), classes: read('class').split(/\s+/) };
    const colors = readStyleAttribute(`background-color:${read('bgcolor')};color:${read('text')}`);
    const declarations = [...colors, ...this.sheet.find(body, []), ...readStyleAttribute(read('style'))];
    const { style } = writeLook(
      declarations.filter(({ property }) => BODY_LOOK.test(property)),
      false,
    );
    const direction = /^(?:ltr|rtl|auto)$/i.test(read('dir')) ? ` dir="${read('dir')}"` : '';
    const look = direction + (style && ` style="${style}"`);
    if (look) this.add(`<div${look}>`);
    open.all.push({ ...body, writtenName: look && 'div', isHidden: false, whiteSpace: '' });
  }

  private writeTag(element: QuotedElement): string {
    const { html, reader } = this;
    let tag = `<${element.name}`;
    let style = '';
    for (let index = 0; index < reader.attributeCount; index++) {
      const name = reader.getWrittenName(index);
      const { nameEnd, valueStart, valueEnd } = reader.getAttributePlace(index);
      const value = html.slice(valueStart, valueEnd);
      if (name === 'style') style ||= value;
      else if (name === 'class') element.classes = value.split(/\s+/);
      else if (name === 'id') element.id = value;
      else if (name === 'hidden') element.isHidden = true;
      else if (KEPT_ATTRIBUTES.has(name))
        tag += valueStart === nameEnd ? ` ${name}` : ` ${name}="${quoteValue(value)}"`;
    }
    const quoteClass = element.classes.length && QUOTE_CLASSES.find((one) => element.classes.includes(one));
    if (quoteClass) tag += ` class="${quoteClass}"`;
    const look = this.findLook(element, style);
    element.isHidden ||= look.isHidden;
    if (look.whiteSpace && element.name !== 'pre') {
      element.whiteSpace = KEEPS_LINES.test(look.whiteSpace) ? look.whiteSpace : '';
    }
    return look.style ? `${tag} style="${look.style}">` : `${tag}>`;
  }

  private findLook(element: QuotedElement, style: string): Look {
    const rules = this.sheet.isEmpty ? NO_RULES : this.sheet.find(element, this.open.all);
    const isImage = element.name === 'img';
    if (!style && !rules.length && !isImage) return PLAIN;
    const key = isImage ? `img ${style}` : style;
    const known = rules.length ? undefined : this.looks.get(key);
    if (known) return known;
    const look = writeLook([...rules, ...readStyleAttribute(style)], isImage);
    if (!rules.length) this.looks.set(key, look);
    return look;
  }
}

const NO_CLASSES: readonly string[] = [];
const NO_RULES: readonly Declaration[] = [];
const PLAIN: Look = { style: '', isHidden: false };

function readStyleSheet(html: string): StyleSheet {
  const sheet = new StyleSheet();
  if (!html.includes('<style')) return sheet;
  const reader = new MarkupReader(html);
  while (reader.next()) {
    if (reader.name === 'style' && reader.rawTextEnd !== -1)
      sheet.add(html.slice(reader.end, reader.rawTextEnd));
  }
  return sheet;
}

const SHOWING = /^(?:block|flex|inline(?:-block|-flex|-table)?|list-item|table(?:-cell|-row)?)$/i;
const SIZE = /(?:^|[\s/])(\d*\.?\d+)([a-z%]*)/gi;
const SMALLEST = new Map([
  ['', 1],
  ['px', 6],
  ['pt', 5],
  ['em', 0.7],
  ['rem', 0.4],
  ['%', 70],
]);

/** Styles that make content almost invisible. They are removed, so that the writer sees everything that is sent. */
function isVeil(property: string, value: string): boolean {
  if (property === 'display') return !SHOWING.test(value);
  if (property === 'font' || property === 'font-size') {
    const sizes = Array.from(value.matchAll(SIZE));
    const isSmall = sizes.some(([, size, unit]) => !(Number(size) >= SMALLEST.get(unit!.toLowerCase())!));
    return isSmall || value.includes('(');
  }
  return /^(?:opacity|overflow(?:-[xy])?|visibility)$/.test(property);
}

/** Elements with these styles are hidden, and are left out with their content. */
const HIDING = new Map([
  ['display', /^none$/i],
  ['visibility', /^(?:hidden|collapse)$/i],
  ['opacity', /^0*(?:\.0*)?%?$/],
]);
const NO_HEIGHT = /^0(?:px)?$/i;

function isHiding(values: ReadonlyMap<string, string>): boolean {
  for (const [property, hides] of HIDING) if (hides.test(values.get(property) ?? 'shown')) return true;
  const height = values.get('max-height') ?? values.get('height') ?? '';
  return NO_HEIGHT.test(height) && /^hidden$/i.test(values.get('overflow') ?? '');
}

function writeLook(declarations: readonly Declaration[], isImage: boolean): Look {
  const values = new Map<string, string>();
  const set = ({ property, value }: Declaration) => {
    // Moves a repeated property to the end: "margin" after "margin-top" sets all sides.
    values.delete(property);
    values.set(property, value);
  };
  for (const declaration of declarations) if (!declaration.isImportant) set(declaration);
  for (const declaration of declarations) if (declaration.isImportant) set(declaration);
  let style = '';
  for (const [property, value] of values) {
    if (!isVeil(property, value)) style += `${property}:${value};`;
  }
  // Keeps pictures within the page's width, unless their own style already makes them shrink.
  if (isImage && !values.has('max-width') && values.get('height') !== 'auto') style += WIDTH_STYLE;
  return { style: escapeHtml(style), isHidden: isHiding(values), whiteSpace: values.get('white-space') };
}
