import { decodeHTML, decodeHTMLAttribute } from 'entities/decode';
import type { MarkupReader } from './markup';

/** Text as the browser shows it: `&eacute;`, `&#233;` and even `&eacute` without its semicolon are one letter. */
export function decodeText(html: string): string {
  return html.includes('&') ? decodeHTML(html) : html;
}

/** The value of an attribute as the browser takes it: the `&copy=` of an address is no sign there. */
export function decodeAttribute(value: string): string {
  return value.includes('&') ? decodeHTMLAttribute(value) : value;
}

/** The value of an attribute of the tag at which the reader stands. */
export function getAttribute(reader: MarkupReader, name: string): string | undefined {
  const place = reader.findAttribute(name);
  return place && decodeAttribute(reader.html.slice(place.valueStart, place.valueEnd));
}
