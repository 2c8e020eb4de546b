/*
 * Divides a cleaned message into doctype, attributes, head and body, so that it can be put inside
 * another page. One pass over the leading tags collects the head until the body begins. A second
 * pass over the rest drops closing tags that have no partner there, since they would close the
 * elements around the message.
 */
import { MarkupReader } from './markup';
import { TextChanges } from './textChanges';

/** The parts of a cleaned text, as a browser would divide it. */
interface DocumentParts {
  /** Whether the text has an `html` tag. */
  isDocument: boolean;
  doctype?: string;
  /** Values are escaped for double quotes. */
  htmlAttributes: ReadonlyMap<string, string>;
  bodyAttributes: ReadonlyMap<string, string>;
  /** Styles, title and metas. */
  head: string;
  body: string;
}

const HEAD_ELEMENTS: ReadonlySet<string> = new Set(['meta', 'style', 'title']);

export function splitDocument(html: string): DocumentParts {
  const reader = new MarkupReader(html);
  const parts = { isDocument: false, doctype: undefined as string | undefined, head: '' };
  let htmlAttributes: ReadonlyMap<string, string> = new Map();
  let bodyAttributes: ReadonlyMap<string, string> = new Map();
  let bodyStart = 0;
  while (reader.next()) {
    const { kind, name, start, end } = reader;
    // Visible text since the last head part starts the body, even without a body tag. In
    // "<title>T</title>Hi<p>", the loop stops at "<p>" and the body begins with "Hi".
    if (html.slice(bodyStart, start).trim()) break;
    if (name === 'html') {
      parts.isDocument = true;
      if (kind === 'open') htmlAttributes = copyAttributes(reader, html);
    } else if (name === 'body' && kind === 'open') {
      bodyAttributes = copyAttributes(reader, html);
      bodyStart = end;
      break;
    } else if (kind === 'declaration') {
      parts.doctype ??= html.slice(start, end);
    } else if (HEAD_ELEMENTS.has(name) || kind === 'comment') {
      // Moves on to the tag after the raw text, so that the slice below takes in the content of a
      // style or title too.
      if (reader.rawTextEnd !== -1) reader.next();
      parts.head += html.slice(start, reader.end);
    } else if (name !== 'head') {
      break;
    }
    bodyStart = reader.end;
  }
  return { ...parts, htmlAttributes, bodyAttributes, body: closeWithin(html.slice(bodyStart)) };
}

function copyAttributes(reader: MarkupReader, html: string): ReadonlyMap<string, string> {
  const attributes = new Map<string, string>();
  for (let index = 0; index < reader.attributeCount; index++) {
    const name = reader.getAttributeName(index);
    const { valueStart, valueEnd } = reader.getAttributePlace(index);
    // As in browsers, the first of two equal names wins. A value from single quotes may contain
    // double quotes, which would end it early when written out.
    if (!attributes.has(name)) attributes.set(name, html.slice(valueStart, valueEnd).replace(/"/g, '&quot;'));
  }
  return attributes;
}

/** Removes closing tags that would end the element around the text. */
function closeWithin(body: string): string {
  const reader = new MarkupReader(body);
  const changes = new TextChanges(body);
  /** The number of open `div`s: first outside of tables, then in the current cell of each open table. */
  const open = [0];
  while (reader.next()) {
    const { kind, name, start, end } = reader;
    const depth = open.length - 1;
    if (name === 'div') {
      // In "<div></div></div>" the count goes 1, 0, and the third tag is removed.
      if (kind === 'open') open[depth]!++;
      else if (open[depth]) open[depth]!--;
      else changes.replace(start, end, '');
    } else if (name === 'table') {
      if (kind === 'open') open.push(0);
      else if (depth) open.pop();
    } else if (depth && (name === 'td' || name === 'th' || name === 'caption')) {
      // A cell's start or end also ends the divs left open in it, so their count must not reach
      // the next cell.
      open[depth] = 0;
    } else if (kind === 'close' && (name === 'body' || name === 'html')) {
      changes.replace(start, end, '');
    }
  }
  return changes.finish();
}

/**
 * Values are written as they are, so they must already be escaped, as copyAttributes does.
 */
export const writeAttributes = (attributes: Iterable<readonly [string, string]>): string =>
  Array.from(attributes, ([name, value]) => `${name}="${value}"`).join(' ');
