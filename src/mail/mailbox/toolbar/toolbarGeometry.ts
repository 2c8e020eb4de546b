import { getNavBarClearance } from '@/ui/controls/navBarClearance';

export const ANDROID_BOTTOM_BAR_HEIGHT = 72;
export const CONTROL_HEIGHT = 48;
/** The space between neighbouring buttons. */
export const CONTROL_GAP = 12;
const GAP = 24;
/** Above the phone's navigation buttons the toolbar needs less space than above a gesture bar. */
const GAP_ABOVE_NAV_BAR = 5;

export function getAndroidToolbarGeometry(bottomInset: number) {
  const navBarClearance = getNavBarClearance(bottomInset);
  const cleared = bottomInset > 0 ? navBarClearance / bottomInset : 0;
  const navGap = GAP - (GAP - GAP_ABOVE_NAV_BAR) * cleared;
  return { navBarClearance, navGap, controlsTop: navBarClearance + navGap + CONTROL_HEIGHT };
}

/** The distance from the bottom of the screen to the top of the toolbar's buttons. */
export const getBottomToolbarControlsTop = (bottomInset: number): number =>
  getAndroidToolbarGeometry(bottomInset).controlsTop;

/** The space that a list keeps free below its last row. */
export const getBottomToolbarInset = (bottomInset: number): number =>
  ANDROID_BOTTOM_BAR_HEIGHT + 12 + bottomInset;
