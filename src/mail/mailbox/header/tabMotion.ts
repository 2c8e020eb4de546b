/** The space around the tabs. */
export const STRIP_INSET = 3;

/** Position and width of a tab in the strip. */
interface TabPlace {
  x: number;
  width: number;
}

/**
 * Where the mark of the active tab lies while the pager stands between two pages. Null until the tabs up to there have
 * been laid out.
 */
export function getActivePlace(widths: readonly number[], progress: number): TabPlace | null {
  'worklet';
  if (progress >= widths.length) return null;
  const position = Math.min(widths.length - 1, Math.max(0, progress));
  const left = Math.floor(position);
  const share = position - left;
  let x = 0;
  for (let index = 0; index < left; index++) x += widths[index]!;
  const width = widths[left]!;
  return { x: x + share * width, width: width + share * ((widths[left + 1] ?? width) - width) };
}

/** The scroll offset that shows a place in the middle, as far as the strip reaches. */
export function getCentredOffset(place: TabPlace, widths: readonly number[], viewWidth: number): number {
  'worklet';
  const stripWidth = widths.reduce((sum, width) => sum + width, 2 * STRIP_INSET);
  const centred = place.x + place.width / 2 - viewWidth / 2;
  return Math.max(0, Math.min(centred, stripWidth - viewWidth));
}
