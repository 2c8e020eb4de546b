const ENTITIES = new Map([
  ['amp', '&'],
  ['lt', '<'],
  ['gt', '>'],
  ['quot', '"'],
  ['#39', "'"],
  ['nbsp', ' '],
]);

const HIDDEN = new Map([
  ['script', /<\/script/gi],
  ['style', /<\/style/gi],
  ['title', /<\/title/gi],
]);

/** The end of the tag, comment or hidden element that begins at `open`. -1 when it has no end. */
function endOfMarkup(html: string, open: number): number {
  if (html.startsWith('<!--', open)) {
    const end = html.indexOf('-->', open);
    return end < 0 ? html.length : end + 3;
  }
  const name = /^[a-z]+/i.exec(html.slice(open + 1, open + 12))?.[0].toLowerCase() ?? '';
  const closing = HIDDEN.get(name);
  if (!closing) return html.indexOf('>', open) + 1 || -1;
  closing.lastIndex = open;
  const end = closing.exec(html);
  return end ? html.indexOf('>', end.index) + 1 || html.length : html.length;
}

/** The readable text of a page in one pass, for previews and search. */
export function textOfHtml(html: string): string {
  const pieces: string[] = [];
  let position = 0;
  for (;;) {
    const open = html.indexOf('<', position);
    const end = open < 0 ? -1 : endOfMarkup(html, open);
    if (end < 0) break;
    pieces.push(html.slice(position, open), ' ');
    position = end;
  }
  pieces.push(html.slice(position));
  return pieces
    .join('')
    .replace(/&([a-z]+|#39);/g, (entity, name: string) => ENTITIES.get(name) ?? entity)
    .replace(/\s+/g, ' ')
    .trim();
}

export function escapeHtml(text: string): string {
  return text
    .replaceAll('&', '&amp;')
    .replaceAll('<', '&lt;')
    .replaceAll('>', '&gt;')
    .replaceAll('"', '&quot;');
}
