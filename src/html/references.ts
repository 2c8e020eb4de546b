import { decodeHTML, decodeHTMLAttribute } from 'entities/decode';

/** Text as the browser shows it: `&eacute;`, `&#233;` and even `&eacute` without its semicolon are one letter. */
export function decodeText(html: string): string {
  return html.includes('&') ? decodeHTML(html) : html;
}

/** The value of an attribute as the browser takes it: the `&copy=` of an address is no sign there. */
export function decodeAttribute(value: string): string {
  return value.includes('&') ? decodeHTMLAttribute(value) : value;
}
