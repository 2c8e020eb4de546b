/**
 * Text that the user types is stored as HTML paragraphs and read back as text. Ampersands are escaped first and
 * unescaped last, so that a typed "&lt;" stays as it is.
 */
export const toParagraphs = (text: string, emptyLine: string): string =>
  text
    .split('\n')
    .map((line) => (line === '' ? emptyLine : `<p>${escapeText(line)}</p>`))
    .join('');

const escapeText = (text: string) =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');

/** `lineEnds` matches the tags that end a line, besides `<br>`. */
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
