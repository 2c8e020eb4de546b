import type { shortenInMiddle as shortenInPage } from './middleEllipsis';

/** On the phone, `Text` has a property for this. */
export const shortenInMiddle: typeof shortenInPage = (text) => text;
