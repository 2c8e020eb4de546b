/** The height of the pill, and the least of the panel that grows out of it. */
export const ATTACHMENTS_PILL_HEIGHT = 48;

export const ROW_HEIGHT = 60;
/** So many rows show before the list scrolls. */
export const ROWS_BEFORE_SCROLLING = 5;
export const SIDE_MARGIN = 16;
const GAP_ABOVE_PILL = 10;
/** Below the last row. */
export const LIST_END = 4;
const HIGHEST_LIST = ROWS_BEFORE_SCROLLING * ROW_HEIGHT + LIST_END;

export const HEADER_HEIGHT = 42;
export const SPACE_ABOVE_HEADER = 14;
export const SPACE_BELOW_LIST = 8;
const AROUND_LIST = SPACE_ABOVE_HEADER + HEADER_HEIGHT + SPACE_BELOW_LIST;

/** Of the panel's lower edge above that of its container; `bottom` is the pill's. */
export const getPanelBottom = (bottom: number): number => bottom + ATTACHMENTS_PILL_HEIGHT + GAP_ABOVE_PILL;

/** A low window shows fewer rows rather than half a panel. */
export const getListLimit = (bottom: number, windowHeight: number, topInset: number): number =>
  Math.max(
    ROW_HEIGHT,
    Math.min(HIGHEST_LIST, windowHeight - topInset - GAP_ABOVE_PILL - getPanelBottom(bottom) - AROUND_LIST),
  );

/** How much lower the panel gets when one of `count` rows goes. */
export const getShrinkage = (count: number): number =>
  ROW_HEIGHT * (Math.min(count, ROWS_BEFORE_SCROLLING) - Math.min(count - 1, ROWS_BEFORE_SCROLLING));

/** Of the pill in its container, which is as wide as the window. */
export interface PillPlace {
  pillWidth: number;
  /** Unknown before it was measured: it mostly stands in the middle. */
  pillCenterX: number | undefined;
}

export interface PanelPlace extends PillPlace {
  windowWidth: number;
  /** Of the open panel. */
  height: number;
  /** Of the pill's lower edge above the container's. */
  bottom: number;
}

interface Fold {
  scaleX: number;
  scaleY: number;
  x: number;
  y: number;
}

/**
 * What covers the pill exactly at 0 and stands open at 1, scaled about its centre and then moved. A spring that goes
 * beyond 1 makes it a little larger for a moment.
 */
export function getFold(progress: number, place: PanelPlace): Fold {
  'worklet';
  const { windowWidth, height, bottom, pillWidth, pillCenterX } = place;
  const scaleX = Math.min(1, pillWidth / (windowWidth - 2 * SIDE_MARGIN));
  const scaleY = Math.min(1, ATTACHMENTS_PILL_HEIGHT / height);
  const panelBottom = bottom + ATTACHMENTS_PILL_HEIGHT + GAP_ABOVE_PILL;
  const x = pillCenterX === undefined ? 0 : pillCenterX - windowWidth / 2;
  const y = panelBottom + height / 2 - (bottom + ATTACHMENTS_PILL_HEIGHT / 2);
  return {
    scaleX: scaleX + (1 - scaleX) * progress,
    scaleY: scaleY + (1 - scaleY) * progress,
    x: (1 - progress) * x,
    y: (1 - progress) * y,
  };
}
