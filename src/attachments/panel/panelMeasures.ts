/** The height of the pill, and the smallest height of the panel. */
export const ATTACHMENTS_PILL_HEIGHT = 48;

export const ROW_HEIGHT = 60;
/** The number of rows that are visible without scrolling. */
export const ROWS_BEFORE_SCROLLING = 5;
export const SIDE_MARGIN = 16;
const GAP_ABOVE_PILL = 10;
/** The space below the last row. */
export const LIST_END = 4;
const HIGHEST_LIST = ROWS_BEFORE_SCROLLING * ROW_HEIGHT + LIST_END;

export const HEADER_HEIGHT = 42;
export const SPACE_ABOVE_HEADER = 14;
export const SPACE_BELOW_LIST = 8;
const AROUND_LIST = SPACE_ABOVE_HEADER + HEADER_HEIGHT + SPACE_BELOW_LIST;

/** The distance of the panel from the bottom of the container. `bottom` is that of the pill. */
export const getPanelBottom = (bottom: number): number => bottom + ATTACHMENTS_PILL_HEIGHT + GAP_ABOVE_PILL;

/** The height of the list. In a low window it shows fewer rows, so that the whole panel stays visible. */
export const getListLimit = (bottom: number, windowHeight: number, topInset: number): number =>
  Math.max(
    ROW_HEIGHT,
    Math.min(HIGHEST_LIST, windowHeight - topInset - GAP_ABOVE_PILL - getPanelBottom(bottom) - AROUND_LIST),
  );

/** How much the panel shrinks when one of `count` rows is removed. */
export const getShrinkage = (count: number): number =>
  ROW_HEIGHT * (Math.min(count, ROWS_BEFORE_SCROLLING) - Math.min(count - 1, ROWS_BEFORE_SCROLLING));

/** The position of the pill in its container, which is as wide as the window. */
export interface PillPlace {
  pillWidth: number;
  /** Undefined until it is measured. The pill then counts as centred. */
  pillCenterX: number | undefined;
}

interface PanelPlace extends PillPlace {
  windowWidth: number;
  /** The height of the open panel. */
  height: number;
  /** The distance of the pill from the bottom of the container. */
  bottom: number;
}

interface Fold {
  scaleX: number;
  scaleY: number;
  x: number;
  y: number;
}

/**
 * The panel's transformation while it opens. At 0 it covers the pill exactly, at 1 it is open. It is scaled about its
 * centre and then moved. The opening spring goes a little beyond 1, which makes the panel slightly larger for a moment.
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
