/**
 * What the user types here is stored as HTML of paragraphs, and read back as text. Ampersands are written first and
 * read last, so that a typed "&lt;" comes back as it was typed.
 */
export const toParagraphs = (text: string, emptyLine: string): string =>
  text
    .split('\n')
    .map((line) => (line === '' ? emptyLine : `<p>${escapeText(line)}</p>`))
    .join('');

const escapeText = (text: string) =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');

/** `lineEnds` are the tags that end a line, besides the line break. */
export const readParagraphs = (html: string, lineEnds: RegExp): string =>
  html
    .replace(lineEnds, '\n')
    .replace(/<br\s*\/?>/gi, '\n')
    .replace(/<[^<>]+>/g, '')
    .replaceAll('&nbsp;', ' ')
    .replaceAll('&lt;', '<')
    .replaceAll('&gt;', '>')
    .replaceAll('&quot;', '"')
    .replaceAll('&amp;', '&')
    .trim();
