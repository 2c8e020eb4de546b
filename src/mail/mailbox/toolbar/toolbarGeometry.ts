import { getNavBarClearance } from '@/ui/controls/navBarClearance';

export const ANDROID_BOTTOM_BAR_HEIGHT = 72;
export const CONTROL_HEIGHT = 48;
/** Between neighbouring controls. */
export const CONTROL_GAP = 12;
const GAP = 24;
/** Above a full navigation bar the controls stand closer to the edge that they clear. */
const GAP_ABOVE_NAV_BAR = 5;

export function getAndroidToolbarGeometry(bottomInset: number) {
  const navBarClearance = getNavBarClearance(bottomInset);
  const cleared = bottomInset > 0 ? navBarClearance / bottomInset : 0;
  const navGap = GAP - (GAP - GAP_ABOVE_NAV_BAR) * cleared;
  return { navBarClearance, navGap, controlsTop: navBarClearance + navGap + CONTROL_HEIGHT };
}

/** From the bottom edge of the screen to the top of the toolbar's controls. */
export const getBottomToolbarControlsTop = (bottomInset: number): number =>
  getAndroidToolbarGeometry(bottomInset).controlsTop;

/** What a list keeps free below its last row. */
export const getBottomToolbarInset = (bottomInset: number): number =>
  ANDROID_BOTTOM_BAR_HEIGHT + 12 + bottomInset;
