const ENTITIES = new Map([
  ['amp', '&'],
  ['lt', '<'],
  ['gt', '>'],
  ['quot', '"'],
  ['#39', "'"],
  ['nbsp', ' '],
]);

const HIDDEN = new Set(['script', 'style', 'title']);

/** The readable text of a page in one pass, for previews and search. */
export function textOfHtml(html: string): string {
  const pieces: string[] = [];
  let hiddenUntil = '';
  let position = 0;
  while (position < html.length) {
    const open = html.indexOf('<', position);
    const close = open < 0 ? -1 : html.indexOf('>', open);
    const end = close < 0 ? html.length : open;
    if (!hiddenUntil) pieces.push(html.slice(position, end));
    if (close < 0) break;
    const tag = /^\/?[a-z0-9]*/i.exec(html.slice(open + 1, open + 12))![0].toLowerCase();
    if (hiddenUntil && tag === hiddenUntil) hiddenUntil = '';
    else if (!hiddenUntil && HIDDEN.has(tag)) hiddenUntil = `/${tag}`;
    pieces.push(' ');
    position = close + 1;
  }
  return pieces
    .join('')
    .replace(/&([a-z]+|#39);/g, (entity, name: string) => ENTITIES.get(name) ?? entity)
    .replace(/\s+/g, ' ')
    .trim();
}
