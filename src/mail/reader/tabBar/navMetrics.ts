import { getNavBarClearance } from '@/ui/controls/navBarClearance';

const GAP = 24;
/** Above a navigation bar with buttons, the gap is smaller. */
const GAP_ABOVE_NAV_BAR = 10;

/** `clearance` is the height of the system's navigation bar, `gap` the distance of the reader's tab bar from it. */
export function getReaderTabBarNavMetrics(bottomInset: number): { clearance: number; gap: number } {
  const clearance = getNavBarClearance(bottomInset);
  const cleared = bottomInset > 0 ? clearance / bottomInset : 0;
  return { clearance, gap: GAP - (GAP - GAP_ABOVE_NAV_BAR) * cleared };
}
