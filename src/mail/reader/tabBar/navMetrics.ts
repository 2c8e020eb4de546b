import { getNavBarClearance } from '@/ui/controls/navBarClearance';

const GAP = 24;
/** Above a full navigation bar the buttons stand closer to the edge that they clear. */
const GAP_ABOVE_NAV_BAR = 10;

/** How far the system's bar lifts what floats at the bottom of the reader, and the gap below it. */
export function getReaderTabBarNavMetrics(bottomInset: number): { clearance: number; gap: number } {
  const clearance = getNavBarClearance(bottomInset);
  const cleared = bottomInset > 0 ? clearance / bottomInset : 0;
  return { clearance, gap: GAP - (GAP - GAP_ABOVE_NAV_BAR) * cleared };
}
