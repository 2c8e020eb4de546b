/**
 * The heights of a row's parts. Each text has one line of fixed height, so the list knows the height of its rows
 * without measuring them.
 */
export const ROW_MARGIN = 12;
export const TOP_LINE = 22;
export const TEXT_LINE = 20;
export const CHIP_HEIGHT = 28;
export const CHIP_MARGIN = 8;

export const ROW_HEIGHT = ROW_MARGIN + TOP_LINE + 2 * TEXT_LINE + ROW_MARGIN;
export const ROW_HEIGHT_WITH_CHIPS = ROW_HEIGHT + CHIP_HEIGHT + CHIP_MARGIN;

export const getRowHeight = (attachments: readonly unknown[], code: string | undefined): number =>
  attachments.length > 0 || code !== undefined ? ROW_HEIGHT_WITH_CHIPS : ROW_HEIGHT;
