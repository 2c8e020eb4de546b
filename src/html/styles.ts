import { MarkupReader } from './markup';
import { TextChanges } from './textChanges';

/** Changes the CSS of a text, in its `style` elements, `style` and `media` attributes, and nothing else of it. */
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

/** Sizes that follow the height of the view, or may. */
const VIEW_UNITS = /([\s:(,*+-][\d.]+)(?:[dls]?v(?:b|h|i|max|min)|cq(?:b|h|i|max|min))(?![\w.-])/gi;

/**
 * Measures by the width of the view what a letter measures by its height: a view that is as high as its letter would grow
 * with it for ever.
 */
export const releaseViewHeight = (html: string): string =>
  html.search(VIEW_UNITS) !== -1 ? changeStyles(html, (css) => css.replace(VIEW_UNITS, '$1vw')) : html;

const ASKED_SCHEME = /prefers-color-scheme\s*:\s*(dark|light)\b/gi;

/**
 * A letter asks for the look of the phone, and stands on the paper of the application, which may have the other one: each
 * question becomes one that has the right answer.
 */
export const answerColorScheme = (html: string, scheme: 'dark' | 'light'): string =>
  html.search(ASKED_SCHEME) !== -1
    ? changeStyles(html, (css) =>
        css.replace(ASKED_SCHEME, (_, asked: string) =>
          asked.toLowerCase() === scheme ? 'min-width: 0px' : 'max-width: 0px',
        ),
      )
    : html;
