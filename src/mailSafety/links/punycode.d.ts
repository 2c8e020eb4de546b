declare module 'punycode/punycode.js' {
  /** A host as it is registered, with `xn--…` labels. */
  export function toASCII(host: string): string;
  /** A host with its labels decoded. Throws if a label is encoded wrongly. */
  export function toUnicode(host: string): string;
}
