/**
 * How far beyond the visible rows further ones are drawn. A browser draws and answers touches with one thread: rows that
 * nobody sees yet must not cost it a frame.
 */
export const DRAW_DISTANCE: number = 400;
