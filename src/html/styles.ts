import { MarkupReader } from './markup';
import { TextChanges } from './textChanges';

/** Changes only the CSS of a text: in `style` elements and in `style` and `media` attributes. */
function changeStyles(html: string, change: (css: string) => string): string {
  const reader = new MarkupReader(html);
  const changes = new TextChanges(html);
  const changeWithin = (start: number, end: number) => {
    const css = html.slice(start, end);
    const changed = change(css);
    if (changed !== css) changes.replace(start, end, changed);
  };
  while (reader.next()) {
    if (reader.kind !== 'open') continue;
    for (const name of ['style', 'media']) {
      const attribute = reader.findAttribute(name);
      if (attribute) changeWithin(attribute.valueStart, attribute.valueEnd);
    }
    if (reader.name === 'style' && reader.rawTextEnd !== -1) changeWithin(reader.end, reader.rawTextEnd);
  }
  return changes.finish();
}

/** Units that depend on the height of the view, or may do so. */
const VIEW_UNITS = /([\s:(,*+-][\d.]+)(?:[dls]?v(?:b|h|i|max|min)|cq(?:b|h|i|max|min))(?![\w.-])/gi;

/**
 * Replaces heights relative to the view by widths. The view gets the height of its content, so a content that follows
 * the view's height would grow without end.
 */
export const releaseViewHeight = (html: string): string =>
  html.search(VIEW_UNITS) !== -1 ? changeStyles(html, (css) => css.replace(VIEW_UNITS, '$1vw')) : html;

const ASKED_SCHEME = /prefers-color-scheme\s*:\s*(dark|light)\b/gi;

/**
 * A message's styles may ask for the phone's colour scheme, but the application may show the message on a background of
 * the other one. This replaces each question by a condition that is always true or always false.
 */
export const answerColorScheme = (html: string, scheme: 'dark' | 'light'): string =>
  html.search(ASKED_SCHEME) !== -1
    ? changeStyles(html, (css) =>
        css.replace(ASKED_SCHEME, (_, asked: string) =>
          asked.toLowerCase() === scheme ? 'min-width: 0px' : 'max-width: 0px',
        ),
      )
    : html;
