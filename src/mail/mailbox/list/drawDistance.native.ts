/** A fling on the phone goes on while the rows are being drawn: there must be enough of them. */
export const DRAW_DISTANCE = 1400;
