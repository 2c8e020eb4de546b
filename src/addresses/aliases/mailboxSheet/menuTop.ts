const GAP = 8;
const MENU_HEIGHT = 162;

interface Extent {
  top: number;
  height: number;
}

/** The menu opens below its button, or above it if there is no room below. */
export function getMenuTop(button: Extent, sheet: Extent): number {
  const above = button.top - sheet.top - MENU_HEIGHT - GAP;
  const below = button.top - sheet.top + button.height + GAP;
  const lowest = Math.max(GAP, sheet.height - MENU_HEIGHT - GAP);
  return Math.min(below + MENU_HEIGHT <= sheet.height ? below : Math.max(GAP, above), lowest);
}
