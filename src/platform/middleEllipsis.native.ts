import type { shortenInMiddle as shortenInPage } from './middleEllipsis';

/** A phone's texts have an option for it. */
export const shortenInMiddle: typeof shortenInPage = (text) => text;
