declare module 'punycode/punycode.js' {
  /** A host as the network knows it. */
  export function toASCII(host: string): string;
  /** A host with its labels in their own letters. Throws where a label is encoded wrongly. */
  export function toUnicode(host: string): string;
}
