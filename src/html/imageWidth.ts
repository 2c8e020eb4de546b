import { MarkupReader } from './markup';
import { TextChanges } from './textChanges';

/** The style of a picture that is never wider than its page. */
export const WIDTH_STYLE = 'max-width:100%;height:auto;';

/** Keeps pictures within the page's width, unless their own style already makes them shrink. */
export function holdImagesToWidth(html: string): string {
  const reader = new MarkupReader(html);
  const changes = new TextChanges(html);
  while (reader.next()) {
    if (reader.kind !== 'open' || reader.name !== 'img') continue;
    const place = reader.findAttribute('style');
    if (!place) {
      changes.replace(reader.attributesEnd, reader.attributesEnd, ` style="${WIDTH_STYLE}" `);
      continue;
    }
    const style = html.slice(place.valueStart, place.valueEnd);
    if (place.nameEnd === place.end || /max-width|height:auto/i.test(style)) continue;
    const separator = /[^;\s]\s*$/.test(style) ? ';' : '';
    changes.replace(place.valueEnd, place.valueEnd, separator + WIDTH_STYLE);
  }
  return changes.finish();
}
