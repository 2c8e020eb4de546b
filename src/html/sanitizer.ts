import { cleanValue, quoteValue, readAttributeName } from './attributes';
import { getAttribute } from './characterReferences';
import { escapeHtml } from './escapeHtml';
import { createLookahead, MarkupReader } from './markup';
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
// Browsers hide these elements in pages with scripts, and our pages have scripts.
treat('remove element', ['noframes', 'noscript']);
treat('remove tag', ['base', 'link']);
// After `plaintext` a browser takes the rest of the page for text, also our own part.
treat('drop tag', ['form', 'plaintext']);
treat('judge meta', ['meta']);
treat('raw text', ['style', 'textarea', 'title', 'xmp']);

export const writeRemovalMarker = (name: string) => `<!-- removed ${name} -->`;

/** A loop, because a pattern would be slow for hostile texts with hundreds of thousands of "<". */
function escapeTagStarts(text: string): string {
  const first = text.indexOf('<');
  const isAlone = first !== -1 && text.indexOf('<', first + 1) === -1;
  return isAlone ? `${text.slice(0, first)}&lt;${text.slice(first + 1)}` : text.split('<').join('&lt;');
}

/** Makes HTML safe for the reader's pages. */
export function sanitizeEmailHtml(html: string | null | undefined): string {
  if (!html) return '';
  try {
    return cleanHtml(html);
  } catch (error) {
    console.error('Error sanitizing email HTML:', error);
    return '<p>Error processing content</p>';
  }
}

/** The cleaning that all foreign HTML goes through. */
export const cleanHtml = (html: string) => new Cleaning(html).run();

/**
 * Cleans in one pass. A second pass would change nothing: in the result every "<" begins a comment or a tag in a form
 * that all browsers read alike. So removing something can't join the text around it into a new tag or attribute, and
 * none can hide in a style, a title or a value.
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

  /** Returns the position at which the next text begins. */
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
    // A sender's policy could block our scripts. Looking up host names in advance would tell the sender that the
    // message was opened.
    else if (order === 'content-security-policy' || order === 'x-dns-prefetch-control')
      this.replaceMarkup('');
    // The page has its own viewport.
    else if (getAttribute(this.reader, 'name')?.trim().toLowerCase() === 'viewport') this.replaceMarkup('');
    else this.cleanTag();
  }

  private cleanTag() {
    const { reader } = this;
    if (!isProperName(reader.name)) this.replaceMarkup('');
    else if (!reader.isPlain || this.holdsTagStart() || this.holdsHarm()) this.replaceMarkup(this.writeTag());
  }

  /** Whether a name or a value must be changed. */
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

  /** Writes the tag again from its name and attributes. */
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
    // In SVG a "/" closes the element.
    return html[reader.end - 2] === '/' && reader.attributesEnd < reader.end - 1 ? `${tag} />` : `${tag}>`;
  }

  /** The content is text in HTML, but markup within SVG. So it is made harmless for both. */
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

/** Browsers read other names differently. */
function isProperName(name: string): boolean {
  const known = JUDGED_NAMES.get(name);
  if (known !== undefined) return known;
  const isProper = /^[a-z][a-z\d:._-]*$/.test(name);
  if (JUDGED_NAMES.size < MOST_NAMES) JUDGED_NAMES.set(name, isProper);
  return isProper;
}
const JUDGED_NAMES = new Map<string, boolean>();
const MOST_NAMES = 500;

/** CSS ignores `<!--`. A "<" that compares widths stays valid with a blank after it. */
const cleanStyles = (css: string) => css.replace(/<!--/g, '').replace(/<(?=[a-z/!?])/gi, '< ');
