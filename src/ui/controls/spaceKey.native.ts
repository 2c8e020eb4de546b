import type { pressBySpaceKey as pressInPage } from './spaceKey';

/** The phone presses whatever has the focus. */
export const pressBySpaceKey: typeof pressInPage = () => ({});
