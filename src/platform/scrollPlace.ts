/** When something grows above what is in view, browsers scroll on by as much, and phones don't. */
export const KEEPS_PLACE_BELOW: boolean = true;
