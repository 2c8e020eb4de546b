import { cleanValue, quoteValue, readAttributeName } from './attributes';
import { escapeHtml } from './escapeHtml';
import { createLookahead, MarkupReader } from './markup';
import { getAttribute } from './references';
import { TextChanges } from './textChanges';

type Treatment = 'remove element' | 'remove tag' | 'drop tag' | 'judge meta' | 'raw text';

const TREATMENTS = new Map<string, Treatment>();
const treat = (treatment: Treatment, names: readonly string[]) => {
  for (const name of names) TREATMENTS.set(name, treatment);
};
treat('remove element', [
  'script',
  'iframe',
  'frame',
  'frameset',
  'object',
  'embed',
  'applet',
  'noembed',
  'template',
]);
treat('remove element', ['portal', 'fencedframe']);
// In a page that runs scripts they show nothing, and ours do.
treat('remove element', ['noframes', 'noscript']);
treat('remove tag', ['base', 'link']);
// After `plaintext`, a browser takes the whole rest for text, our own page included.
treat('drop tag', ['form', 'plaintext']);
treat('judge meta', ['meta']);
treat('raw text', ['style', 'textarea', 'title', 'xmp']);

export const writeRemovalMarker = (name: string) => `<!-- removed ${name} -->`;

/** Hostile texts hold hundreds of thousands of them, alone or in crowds; either way this beats a pattern by far. */
function escapeTagStarts(text: string): string {
  const first = text.indexOf('<');
  const isAlone = first !== -1 && text.indexOf('<', first + 1) === -1;
  return isAlone ? `${text.slice(0, first)}&lt;${text.slice(first + 1)}` : text.split('<').join('&lt;');
}

/** Display-safe HTML, for the pages of the reader. */
export function sanitizeEmailHtml(html: string | null | undefined): string {
  if (!html) return '';
  try {
    return cleanHtml(html);
  } catch (error) {
    console.error('Error sanitizing email HTML:', error);
    return '<p>Error processing content</p>';
  }
}

/** What every page of foreign HTML goes through. */
export const cleanHtml = (html: string) => new Cleaning(html).run();

/**
 * One pass is enough, and a second would change nothing: in what comes out, every "<" begins a comment or a tag that is
 * written as every browser reads it. So no text can grow together to a tag or an attribute where something was cut out,
 * and none can hide in a style, a title or a value that a browser reads differently at that place.
 */
class Cleaning {
  private readonly reader: MarkupReader;
  private readonly changes: TextChanges;
  private readonly findTagStart: (from: number) => number;

  constructor(private readonly html: string) {
    this.reader = new MarkupReader(html);
    this.findTagStart = createLookahead((from) => html.indexOf('<', from));
    this.changes = new TextChanges(html);
  }

  run(): string {
    const { reader } = this;
    let textStart = 0;
    while (reader.next()) {
      this.escapeWithin(textStart, reader.start);
      textStart = this.cleanMarkup();
    }
    this.escapeWithin(textStart, this.html.length);
    return this.changes.finish();
  }

  /** Answers where the text after it begins. */
  private cleanMarkup(): number {
    const { kind, name, end } = this.reader;
    const treatment = TREATMENTS.get(name);
    const isOverloaded = this.reader.isOverloaded && kind === 'open';
    if (treatment === 'remove element') return this.removeElement();
    if (treatment === 'raw text' && kind === 'open') {
      return isOverloaded ? this.removeElement() : this.cleanRawText();
    }
    if (treatment === 'remove tag') this.replaceMarkup(writeRemovalMarker(name));
    else if (treatment === 'drop tag' || isOverloaded) this.replaceMarkup('');
    else if (treatment === 'judge meta') this.cleanMeta();
    else if (kind === 'open') this.cleanTag();
    else if (kind === 'close') this.cleanClosing();
    else if (kind === 'comment' && !this.html.startsWith('<!--', this.reader.start)) this.replaceMarkup('');
    else if (this.holdsTagStart()) this.cleanOtherMarkup();
    return end;
  }

  private replaceMarkup(replacement: string) {
    this.changes.replace(this.reader.start, this.reader.end, replacement);
  }

  private escapeWithin(from: number, to: number) {
    const start = this.findTagStart(from);
    if (start !== -1 && start < to)
      this.changes.replace(start, to, escapeTagStarts(this.html.slice(start, to)));
  }

  private holdsTagStart(): boolean {
    const next = this.findTagStart(this.reader.start + 1);
    return next !== -1 && next < this.reader.end;
  }

  private cleanOtherMarkup() {
    const { kind, start, end } = this.reader;
    if (kind === 'comment') this.escapeWithin(start + 1, end);
    else this.replaceMarkup('');
  }

  private cleanClosing() {
    const { name, end, nameEnd, isPlain } = this.reader;
    if (!isProperName(name)) this.replaceMarkup('');
    else if (!isPlain || end !== nameEnd + 1) this.replaceMarkup(`</${name}>`);
  }

  private removeElement(): number {
    const { reader } = this;
    const { kind, name, start, end } = reader;
    let contentEnd = end;
    const closing = kind === 'open' ? reader.findClosing(name, end) : -1;
    if (closing !== -1) {
      reader.skipTo(closing);
      contentEnd = reader.next() ? reader.end : this.html.length;
    }
    this.changes.replace(start, contentEnd, writeRemovalMarker(name));
    return contentEnd;
  }

  private cleanMeta() {
    const order = getAttribute(this.reader, 'http-equiv')?.trim().toLowerCase();
    if (order === 'refresh') this.replaceMarkup(writeRemovalMarker('meta refresh'));
    // A policy of the sender's would shut out our scripts; names looked up ahead would tell him of the reader.
    else if (order === 'content-security-policy' || order === 'x-dns-prefetch-control')
      this.replaceMarkup('');
    // The page has one of its own.
    else if (getAttribute(this.reader, 'name')?.trim().toLowerCase() === 'viewport') this.replaceMarkup('');
    else this.cleanTag();
  }

  private cleanTag() {
    const { reader } = this;
    if (!isProperName(reader.name)) this.replaceMarkup('');
    else if (!reader.isPlain || this.holdsTagStart() || this.holdsHarm()) this.replaceMarkup(this.writeTag());
  }

  /** Whether a name or a value has to be another one. */
  private holdsHarm(): boolean {
    const { html, reader } = this;
    for (let index = 0; index < reader.attributeCount; index++) {
      const written = reader.getWrittenName(index);
      const { kind, name } = readAttributeName(written);
      if (name !== written) return true;
      if (kind === 'harmless') continue;
      const { valueStart, valueEnd } = reader.getAttributePlace(index);
      if (cleanValue(reader.name, kind, html, valueStart, valueEnd) !== undefined) return true;
    }
    return false;
  }

  /** Anew, from its name and its attributes. */
  private writeTag(): string {
    const { html, reader } = this;
    let tag = `<${reader.name}`;
    for (let index = 0; index < reader.attributeCount; index++) {
      const { kind, name } = readAttributeName(reader.getWrittenName(index));
      let value = reader.getWrittenValue(index);
      if (kind !== 'harmless') {
        const { valueStart, valueEnd } = reader.getAttributePlace(index);
        const clean = cleanValue(reader.name, kind, html, valueStart, valueEnd);
        if (clean === null) continue;
        value = clean ?? value;
      }
      tag += value === undefined ? ` ${name}` : ` ${name}="${quoteValue(value)}"`;
    }
    // Within an image it counts whether an element closes itself.
    return html[reader.end - 2] === '/' && reader.attributesEnd < reader.end - 1 ? `${tag} />` : `${tag}>`;
  }

  /** Its content is text here, but markup within an SVG image: it has to be harmless as both. */
  private cleanRawText(): number {
    const { html, reader, changes } = this;
    const { name, start, end, rawTextEnd } = reader;
    if (rawTextEnd === -1) {
      this.replaceMarkup('');
      return end;
    }
    const text = html.slice(end, rawTextEnd);
    if (name !== 'xmp') this.cleanTag();
    const closingEnd = reader.next() ? reader.end : html.length;
    if (name === 'xmp') changes.replace(start, closingEnd, `<pre>${escapeHtml(text)}</pre>`);
    else
      changes.replace(
        end,
        closingEnd,
        `${name === 'style' ? cleanStyles(text) : escapeTagStarts(text)}</${name}>`,
      );
    return closingEnd;
  }
}

/** Any other name is one element for us and another for somebody else. */
function isProperName(name: string): boolean {
  const known = JUDGED_NAMES.get(name);
  if (known !== undefined) return known;
  const isProper = /^[a-z][a-z\d:._-]*$/.test(name);
  if (JUDGED_NAMES.size < MOST_NAMES) JUDGED_NAMES.set(name, isProper);
  return isProper;
}
const JUDGED_NAMES = new Map<string, boolean>();
const MOST_NAMES = 500;

/** In CSS, `<!--` means nothing, and a "<" that compares widths can have a blank behind it. */
const cleanStyles = (css: string) => css.replace(/<!--/g, '').replace(/<(?=[a-z/!?])/gi, '< ');
