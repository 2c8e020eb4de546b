/**
 * Callers can't count on the visible part staying put here.
 */
export const KEEPS_PLACE_BELOW: boolean = false;
