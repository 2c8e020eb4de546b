/**
 * When content above the visible part grows, browsers adapt the scroll position so that the visible part stays. Phones
 * don't.
 */
export const KEEPS_PLACE_BELOW: boolean = true;
