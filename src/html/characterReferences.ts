import { decodeHTML, decodeHTMLAttribute } from 'entities/decode';
import type { MarkupReader } from './markup';

/**
 * Decodes text as the browser does: `&eacute;`, `&#233;` and even `&eacute` without its semicolon are one character.
 */
export function decodeText(html: string): string {
  return html.includes('&') ? decodeHTML(html) : html;
}

/** Decodes an attribute's value as the browser does: `&copy=` in an address stays as it is. */
export function decodeAttribute(value: string): string {
  return value.includes('&') ? decodeHTMLAttribute(value) : value;
}

/** The decoded value of an attribute of the reader's current tag. */
export function getAttribute(reader: MarkupReader, name: string): string | undefined {
  const place = reader.findAttribute(name);
  return place && decodeAttribute(reader.html.slice(place.valueStart, place.valueEnd));
}
